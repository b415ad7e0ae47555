namespace Pawnhollow.Tests;

/// <summary>
/// A one-shot timer that counts game time. Like any timer it calls back on another thread, but the game waits until the callback has
/// returned.
/// </summary>
internal sealed class GameTimeTimer(Action callback) : ITimer
{
    private readonly Lock gate = new();
    private double left = double.PositiveInfinity;

    /// <summary>Whether the timer is disposed and never fires again.</summary>
    public bool IsOver { get; private set; }

    public bool Change(TimeSpan dueTime, TimeSpan period)
    {
        if (period != Timeout.InfiniteTimeSpan && period != TimeSpan.Zero) throw new NotSupportedException("Periodic timers are not supported.");
        lock (gate) left = dueTime == Timeout.InfiniteTimeSpan ? double.PositiveInfinity : dueTime.TotalSeconds;
        return !IsOver;
    }

    public void Step(double seconds)
    {
        lock (gate)
        {
            if (IsOver || (left -= seconds) > 0) return;
            left = double.PositiveInfinity;
        }
        Task.Run(callback).GetAwaiter().GetResult();
    }

    public void Dispose() => IsOver = true;

    public ValueTask DisposeAsync()
    {
        Dispose();
        return ValueTask.CompletedTask;
    }
}
