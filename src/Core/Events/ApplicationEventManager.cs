using System.Diagnostics;

namespace Pawnhollow.Core;

/// <summary>
/// Notifies handlers when the app is suspended or loses the focus, and when it returns: once each, however often the device reports it.
/// </summary>
public sealed class ApplicationEventManager(Game game, IEnumerable<IApplicationEventHandler> handlers)
    : IApplicationEventManager, IStartable, IUpdatable, IDisposable
{
    private readonly List<IApplicationEventHandler> handlers = [.. handlers];
    private readonly Stopwatch timeAway = new();
    private DateTimeOffset leftAt;
    private bool isSuspended;

    public void Start()
    {
        Update();
        game.Suspended += SetSuspended;
        game.Focused += SetFocused;
    }

    /// <summary>
    /// Records the last moment before an absence. A computer that falls asleep may report it only when it wakes up, which is too late.
    /// </summary>
    public void Update()
    {
        if (!isSuspended) leftAt = game.Calendar.GetUtcNow();
    }

    public void Add(IApplicationEventHandler handler) => handlers.Add(handler);

    public void Remove(IApplicationEventHandler handler) => handlers.Remove(handler);

    public void Dispose()
    {
        game.Suspended -= SetSuspended;
        game.Focused -= SetFocused;
    }

    private void SetFocused(bool focused) => SetSuspended(!focused);

    private void SetSuspended(bool value)
    {
        if (value == isSuspended) return;
        isSuspended = value;
        if (value)
        {
            timeAway.Restart();
            game.Log.Info("===> sleep");
            Notify<IApplicationSleepHandler>(handler => handler.OnApplicationSleep());
            return;
        }
        // Use the longer of two measurements: on many systems a stopwatch stops while the computer sleeps, and the calendar can be set
        // back.
        var inactivity = TimeSpan.FromTicks(Math.Max(timeAway.Elapsed.Ticks, (game.Calendar.GetUtcNow() - leftAt).Ticks));
        // A second report of the same sleep must not count its time again.
        Update();
        game.Log.Info($"===> resume {inactivity} of inactivity");
        // Each pupil of a school has services of the same types, so log each type only once.
        var logged = new HashSet<Type>();
        Notify<IApplicationResumeHandler>(handler =>
        {
            if (logged.Add(handler.GetType())) game.Log.Info($"===> resuming {handler.GetType().Name}");
            handler.OnApplicationResume(inactivity);
        });
    }

    private void Notify<T>(Action<T> call)
    {
        foreach (var handler in handlers.OfType<T>().ToArray())
        {
            try
            {
                call(handler);
            }
            catch (Exception exception)
            {
                game.Log.Error(exception, $"{handler} failed to handle that the app was suspended or resumed");
            }
        }
    }
}
