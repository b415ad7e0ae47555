namespace Pawnhollow.Tests;

/// <summary>The calendar of a game in a test. It shows today and goes on by itself, until the test sets it or lets time pass.</summary>
public sealed class TestTimeProvider : TimeProvider
{
    /// <summary>So many times as long as a player a test waits for a real server: many others share the machine with it.</summary>
    private const int LongerTimeout = 30;

    private readonly List<GameTimeTimer> timers = [];
    private TimeSpan ahead;

    /// <summary>
    /// Whether what is to happen after some seconds, such as giving up a server, counts those of the game, which pass as fast as the test
    /// steps it. Otherwise a server has the time that it needs on a busy machine, which is far more than a player would give it.
    /// </summary>
    public bool FollowsGameTime { get; set; }

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    /// <summary>Goes on from this moment.</summary>
    public void Set(DateTimeOffset moment) => ahead = moment - base.GetUtcNow();

    /// <summary>So much later, or earlier, without anybody waiting.</summary>
    public void Advance(TimeSpan time) => ahead += time;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        if (!FollowsGameTime) return base.CreateTimer(callback, state, dueTime > TimeSpan.Zero ? dueTime * LongerTimeout : dueTime, period);
        var timer = new GameTimeTimer(() => callback(state));
        timer.Change(dueTime, period);
        lock (timers) timers.Add(timer);
        return timer;
    }

    /// <summary>The game plays a frame that lasts so many seconds.</summary>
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
