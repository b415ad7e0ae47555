namespace Pawnhollow.Framework;

/// <summary>A stopwatch that can be paused, and that can continue from a stored time.</summary>
/// <param name="clock">Clock whose game time is measured.</param>
/// <param name="timerId">Name of what is measured.</param>
/// <param name="elapsedTime">Seconds that were measured earlier.</param>
public sealed class SmartTimer(Clock clock, string timerId, double elapsedTime = 0)
{
    private double startTime;

    public string TimerId => timerId;

    public bool IsStarted { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>In seconds; 0 while the timer is not started.</summary>
    public double ElapsedTime => !IsStarted ? 0 : IsPaused ? elapsedTime : elapsedTime + clock.Time - startTime;

    /// <summary>Continues from the time that was measured up to the last pause.</summary>
    public void Start()
    {
        startTime = clock.Time;
        IsStarted = true;
        IsPaused = false;
    }

    /// <summary>Discards the time since the last pause: read <see cref="ElapsedTime"/> first.</summary>
    public void Stop() => IsStarted = IsPaused = false;

    public void Pause(bool value)
    {
        if (!IsStarted || value == IsPaused) return;
        if (value) elapsedTime = ElapsedTime;
        else startTime = clock.Time;
        IsPaused = value;
    }
}
