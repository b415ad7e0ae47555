using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Runs the frames of a game until its window is closed or the game quits.</summary>
internal sealed class GameLoop(Window window, Game game)
{
    /// <summary>Frame time while the window is not visible, in seconds.</summary>
    private const double HiddenFrameTime = 0.2;

    /// <summary>Frame time before the first scene, in seconds. Short, because each frame may complete the loading.</summary>
    private const double LoadingFrameTime = 0.002;

    private const int MaxFailedFrames = 100;

    /// <summary>Maximum time between two frames. If it is longer, the computer has slept.</summary>
    private static readonly TimeSpan MaxFrameGap = TimeSpan.FromMinutes(1);

    private readonly Stopwatch sinceFrame = Stopwatch.StartNew();
    private DateTimeOffset lastFrame = game.Calendar.GetUtcNow();
    private bool hasSlept;
    private volatile bool mustEnd;
    private int failedFrames;

    /// <summary>Minimum time from one frame to the next, in seconds. Limits the frame rate (FPS).</summary>
    private double FrameTime => game.Scenes.Loaded.Count == 0 ? LoadingFrameTime
        : !window.IsVisible ? HiddenFrameTime
        : Math.Max(window.FrameTime, game.Display.IdleFrameTime);

    public void Run()
    {
        // End the loop on these signals, such as at a system shutdown, so that the game is saved.
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        // Log exceptions of tasks that no caller awaited.
        EventHandler<UnobservedTaskExceptionEventArgs> logException = (_, task) => game.Log.Unobserved(task.Exception, "A background task");
        TaskScheduler.UnobservedTaskException += logException;
        window.Show(game);
        using var audioMonitor = new AudioOutputMonitor(game, logsReason => SdlAudioOutput.Find(game.Log, logsReason));
        window.Redraw = Step;
        window.SessionEnding = EndAtOnce;
        while (!window.IsClosed && !game.WantsToQuit && !mustEnd)
        {
            var start = Stopwatch.GetTimestamp();
            window.ProcessEvents();
            Step();
            audioMonitor.Poll();
            var remaining = FrameTime - Stopwatch.GetElapsedTime(start).TotalSeconds;
            // While the game is idle, wait for events, so that a touch starts the next frame at once.
            if (game.Display.IdleFrameTime > 0 || !window.IsVisible) Window.Wait(remaining);
            // Usually vertical sync (vsync) limits the frame rate. If it does not, wait here.
            else if (remaining > 0) SDL3.SDL_DelayNS((ulong)(remaining * 1e9));
        }
        TaskScheduler.UnobservedTaskException -= logException;
    }

    /// <summary>Runs a frame. A failure is logged and the game continues, unless too many frames in a row fail.</summary>
    private void Step()
    {
        if (game.IsEnding) return;
        ResumeAfterSleep();
        var seconds = sinceFrame.Elapsed.TotalSeconds;
        sinceFrame.Restart();
        try
        {
            game.Step(seconds);
            failedFrames = 0;
        }
        catch (Exception exception) when (++failedFrames < MaxFailedFrames)
        {
            if (failedFrames == 1) game.Log.Error(exception, "A frame failed. The game continues with the next one");
        }
    }

    /// <summary>
    /// Tells the game that the computer has slept, because SDL does not report it. The child may have played on another computer meanwhile,
    /// or another child may be here now.
    /// </summary>
    private void ResumeAfterSleep()
    {
        var now = game.Calendar.GetUtcNow();
        hasSlept |= now - lastFrame > MaxFrameGap;
        lastFrame = now;
        // The lock screen has the focus until somebody signs in.
        if (!hasSlept || !window.HasFocus) return;
        hasSlept = false;
        game.SetSuspended(true);
        game.SetSuspended(false);
    }

    /// <summary>Ends and saves the game before it returns, because the system does not wait for the end of the loop.</summary>
    private void EndAtOnce()
    {
        window.Close();
        game.Dispose();
    }

    private void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        mustEnd = true;
    }
}
