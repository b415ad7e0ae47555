using System.Diagnostics;

namespace Pawnhollow.Core;

/// <summary>Tells its handlers when the app goes to sleep and when it wakes up, once each, however often the device reports it.</summary>
public sealed class ApplicationEventManager(Game game, IEnumerable<IApplicationEventHandler> handlers)
    : IApplicationEventManager, IStartable, IDisposable
{
    private readonly List<IApplicationEventHandler> handlers = [.. handlers];
    private readonly Stopwatch away = new();
    private DateTimeOffset leftAt;
    private bool sleeping;

    public void Start()
    {
        game.Suspended += SetSleeping;
        game.Focused += SetFocused;
    }

    public void Add(IApplicationEventHandler handler) => handlers.Add(handler);

    public void Remove(IApplicationEventHandler handler) => handlers.Remove(handler);

    public void Dispose()
    {
        game.Suspended -= SetSleeping;
        game.Focused -= SetFocused;
    }

    private void SetFocused(bool focused) => SetSleeping(!focused);

    private void SetSleeping(bool value)
    {
        if (value == sleeping) return;
        sleeping = value;
        if (value)
        {
            away.Restart();
            leftAt = game.Calendar.GetUtcNow();
            Tell<IApplicationSleepHandler>(handler => handler.OnApplicationSleep());
            return;
        }
        // On many systems a stopwatch sleeps with the computer, and a calendar can be set back.
        var inactivity = TimeSpan.FromTicks(Math.Max(away.Elapsed.Ticks, (game.Calendar.GetUtcNow() - leftAt).Ticks));
        game.Log.Info($"===> resume {inactivity} of inactivity");
        Tell<IApplicationResumeHandler>(handler => handler.OnApplicationResume(inactivity));
    }

    private void Tell<T>(Action<T> call)
    {
        foreach (var handler in handlers.OfType<T>().ToArray())
        {
            try
            {
                call(handler);
            }
            catch (Exception exception)
            {
                game.Log.Error(exception, $"{handler}, when the app went to sleep or woke up");
            }
        }
    }
}
