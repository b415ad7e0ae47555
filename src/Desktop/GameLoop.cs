using System.Diagnostics;
using System.Runtime.InteropServices;
using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Turns the handle of a game until its window is closed or it wants to end.</summary>
internal sealed class GameLoop(Window window, Game game)
{
    /// <summary>A window out of sight needs few frames.</summary>
    private const double UnseenFrame = 0.2;

    /// <summary>Until there is a scene no frame is seen, and the next one may bring it.</summary>
    private const double FirstFrames = 0.002;

    private const int MaxFailedFrames = 100;

    private readonly Stopwatch sinceFrame = Stopwatch.StartNew();
    private volatile bool mustEnd;
    private int failedFrames;

    /// <summary>How long one frame lasts now, in seconds.</summary>
    private double FrameTime => game.Scenes.Loaded.Count == 0 ? FirstFrames
        : !window.IsSeen ? UnseenFrame
        : Math.Max(window.FrameTime, game.Display.IdleFrameTime);

    public void Run()
    {
        // Who ends the process from outside, such as the system at its own end, gets a saved game too.
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        // Work for which no caller waited can tell only the log that it failed.
        EventHandler<UnobservedTaskExceptionEventArgs> hear = (_, task) => game.Log.Error(task.Exception, "Work that nobody waited for");
        TaskScheduler.UnobservedTaskException += hear;
        window.Show(game);
        using var xDisconnectHandler = new X11DisconnectHandler(game);
        using var loudspeakers = new AudioOutputMonitor(game, tells => SdlAudioOutput.Find(game.Log, tells));
        window.Redraw = Step;
        while (!window.IsClosed && !game.WantsToQuit && !mustEnd)
        {
            var start = Stopwatch.GetTimestamp();
            window.Listen();
            Step();
            loudspeakers.Look();
            var left = FrameTime - Stopwatch.GetElapsedTime(start).TotalSeconds;
            // Who rests is woken by a touch.
            if (game.Display.IdleFrameTime > 0 || !window.IsSeen) Window.Wait(left);
            // A card with a screen waits by itself; without one the frames would follow each other without a breath.
            else if (left > 0) SDL3.SDL_DelayNS((ulong)(left * 1e9));
        }
        TaskScheduler.UnobservedTaskException -= hear;
    }

    /// <summary>A frame that fails is a line in the log, and the child plays on. If nothing works any more, that is the end.</summary>
    private void Step()
    {
        var seconds = sinceFrame.Elapsed.TotalSeconds;
        sinceFrame.Restart();
        try
        {
            game.Step(seconds);
            failedFrames = 0;
        }
        catch (Exception exception) when (++failedFrames < MaxFailedFrames)
        {
            if (failedFrames == 1) game.Log.Error(exception, "A frame");
        }
    }

    private void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        mustEnd = true;
    }
}
