namespace Pawnhollow.Engine;

/// <summary>
/// Clock for ambient animation such as breathing and swaying. After 10 s without input it slows to a quarter within 20 s, so that fewer
/// frames look just as smooth and the CPU has less to do. The next touch restores its speed.
/// </summary>
public sealed class AmbientClock
{
    /// <summary>Seconds without input before the clock slows down.</summary>
    private const double IdleTimeout = 10;
    /// <summary>Seconds in which the clock slows down from full to minimum speed.</summary>
    private const float SlowDownTime = 20;

    /// <summary>Speed that is left when the game is idle.</summary>
    private const float MinSpeed = 0.25f;

    /// <summary>Seconds to return to full speed.</summary>
    private const float SpeedUpTime = 1;

    /// <summary>Seconds until a reported motion of speed 1 no longer counts.</summary>
    private const float MotionMemory = 1;

    private readonly Clock clock;
    private double lastInput;
    private float reportedSpeed = 1;
    private bool isMotionExpected;

    internal AmbientClock(Clock clock) => this.clock = clock;

    /// <summary>Speed of all ambient animation: 1 while the player is active, less when idle, never 0.</summary>
    public float Speed { get; private set; } = 1;

    /// <summary>
    /// Seconds of game time, scaled by <see cref="Speed"/>. Ambient animation uses this instead of <see cref="Clock.Time"/>.
    /// </summary>
    public double Time { get; private set; }

    /// <summary>Whether there was no input for so long that the clock slows down.</summary>
    internal bool IsSlowingDown => clock.RealTime >= lastInput + IdleTimeout;

    /// <summary>
    /// Speed of the fastest ambient motion on the screen, from 0 to 1. When the game is idle, it determines the frame rate.
    /// </summary>
    internal float MotionSpeed => isMotionExpected ? 1 : Math.Max(reportedSpeed, Speed);

    /// <summary>Restores the full speed, because the player is active or watches a cutscene.</summary>
    public void Reset() => (lastInput, reportedSpeed) = (clock.RealTime, 1);

    /// <summary>Requests the next frame soon, because something begins to move. Only that frame shows how fast it is.</summary>
    internal void RequestFrame() => isMotionExpected = true;

    /// <summary>Raises <see cref="MotionSpeed"/> to the speed of something that moves.</summary>
    internal void ReportMotion(float speed) => reportedSpeed = Math.Clamp(speed, reportedSpeed, 1);

    /// <summary>Updates the speed and the time, once per frame.</summary>
    internal void Advance()
    {
        var change = (1 - MinSpeed) * clock.RealDelta;
        Speed = IsSlowingDown ? Math.Max(MinSpeed, Speed - change / SlowDownTime) : Math.Min(1, Speed + change / SpeedUpTime);
        reportedSpeed = Math.Max(0, reportedSpeed - clock.RealDelta / MotionMemory);
        Time += clock.Delta * Speed;
        isMotionExpected = false;
    }
}
