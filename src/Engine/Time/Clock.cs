namespace Pawnhollow.Engine;

/// <summary>The clock of a game. Game time stops while the game is paused; real time continues.</summary>
public sealed class Clock
{
    private const int FixedStepsPerSecond = 50;

    /// <summary>
    /// Maximum duration of a frame in seconds. Longer ones count as this, so that no object jumps through a wall after the game has stalled.
    /// </summary>
    private const double MaxFrameTime = 0.25;

    /// <summary>
    /// Minimum duration of a frame in seconds. Time advances in every frame, so that code can tell frames apart by the time.
    /// </summary>
    private const double MinFrameTime = 1e-6;

    private readonly HoldCounter pauses = new();

    public Clock() => Ambient = new AmbientClock(this);

    /// <summary>Seconds of game time since the start. Does not change during a frame, and is above 0 from the first frame on.</summary>
    public double Time { get; private set; }

    /// <summary>Seconds of game time since the previous frame.</summary>
    public float Delta { get; private set; }

    public double RealTime { get; private set; }

    public float RealDelta { get; private set; }

    /// <summary><see cref="Time"/> in whole steps of 1/50 s, whatever the frame rate.</summary>
    public double FixedTime => Math.Floor(Time * FixedStepsPerSecond + 1e-6) / FixedStepsPerSecond;

    public bool IsPaused => pauses.Any;

    /// <summary>Clock for ambient animation such as breathing and swaying.</summary>
    public AmbientClock Ambient { get; }

    /// <summary>Number of the current frame, starting with 1.</summary>
    public long Frame { get; private set; }

    /// <summary>
    /// Pauses the game until the result is disposed. With "using" in a routine, the pause also ends when the routine is stopped.
    /// </summary>
    /// <example><code>using var pause = Game.Clock.Pause();</code></example>
    public IDisposable Pause() => pauses.Take();

    internal void Advance(double seconds)
    {
        var real = seconds > MinFrameTime ? Math.Min(seconds, MaxFrameTime) : MinFrameTime;
        RealDelta = (float)real;
        RealTime += real;
        Delta = IsPaused ? 0 : (float)real;
        if (!IsPaused) Time += real;
        Frame++;
    }
}
