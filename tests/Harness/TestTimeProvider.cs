namespace Pawnhollow.Tests;

/// <summary>The game's clock in a test. Shows the real date and time and runs on, until the test sets or advances it.</summary>
public sealed class TestTimeProvider : TimeProvider
{
    /// <summary>Factor for timeouts of real servers. They are slower than for a player, because many tests share the machine.</summary>
    private const int LongerTimeout = 30;

    private readonly List<GameTimeTimer> timers = [];
    private TimeSpan ahead;

    /// <summary>
    /// If true, timers such as request timeouts count game time, which passes as fast as the test steps the game. If false, they count
    /// real time and last longer than for a player, so that servers have enough time on a busy machine.
    /// </summary>
    public bool FollowsGameTime { get; set; }

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    /// <summary>Sets the date and time, from which the clock runs on.</summary>
    public void Set(DateTimeOffset moment) => ahead = moment - base.GetUtcNow();

    /// <summary>Moves the clock forward, or back if negative, without waiting.</summary>
    public void Advance(TimeSpan time) => ahead += time;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        if (!FollowsGameTime) return base.CreateTimer(callback, state, dueTime > TimeSpan.Zero ? dueTime * LongerTimeout : dueTime, period);
        var timer = new GameTimeTimer(() => callback(state));
        timer.Change(dueTime, period);
        lock (timers) timers.Add(timer);
        return timer;
    }

    /// <summary>Advances the game-time timers by one frame.</summary>
    internal void Step(double seconds)
    {
        GameTimeTimer[] due;
        lock (timers)
        {
            timers.RemoveAll(static timer => timer.IsOver);
            due = [.. timers];
        }
        foreach (var timer in due) timer.Step(seconds);
    }
}
