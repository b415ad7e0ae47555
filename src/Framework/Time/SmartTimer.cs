namespace Pawnhollow.Framework;

/// <summary>A stopwatch that can rest and that can go on from a time that was stored.</summary>
/// <param name="clock">That of the game.</param>
/// <param name="timerId">What it measures.</param>
/// <param name="elapsedTime">Seconds that were measured before.</param>
public sealed class SmartTimer(Clock clock, string timerId, double elapsedTime = 0)
{
    private double startTime;

    public string TimerId => timerId;

    public bool IsStarted { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>In seconds; 0 while it is not started.</summary>
    public double ElapsedTime => !IsStarted ? 0 : IsPaused ? elapsedTime : elapsedTime + clock.Time - startTime;

    /// <summary>Goes on from what was measured up to the last pause.</summary>
    public void Start()
    {
        startTime = clock.Time;
        IsStarted = true;
        IsPaused = false;
    }

    /// <summary>Forgets the time since the last pause; read it before.</summary>
    public void Stop() => IsStarted = IsPaused = false;

    public void Pause(bool value)
    {
        if (!IsStarted || value == IsPaused) return;
        if (value) elapsedTime = ElapsedTime;
        else startTime = clock.Time;
        IsPaused = value;
    }
}
