namespace Pawnhollow.Engine;

/// <summary>The time of one game. Game time stands still while anybody rests the game, real time goes on.</summary>
public sealed class Clock
{
    /// <summary>The length of a fixed step in seconds.</summary>
    public const double FixedDelta = 1.0 / 50;

    /// <summary>A frame that took longer counts as this long, so that no piece jumps through a wall after a hiccup.</summary>
    private const double LongestFrame = 0.25;

    /// <summary>Time moves with each frame, so that code that remembers it can tell two frames apart.</summary>
    private const double ShortestFrame = 1e-6;

    private readonly HoldCounter rests = new();

    public Clock() => Ambient = new AmbientClock(this);

    /// <summary>Game seconds since the start: the same for everyone in a frame, above 0 from the first frame on.</summary>
    public double Time { get; private set; }

    /// <summary>Game seconds since the frame before.</summary>
    public float Delta { get; private set; }

    public double RealTime { get; private set; }

    public float RealDelta { get; private set; }

    /// <summary>Game time in whole fixed steps.</summary>
    public double FixedTime { get; private set; }

    public bool IsPaused => rests.Any;

    /// <summary>By it moves what only breathes, sways or drifts.</summary>
    public AmbientClock Ambient { get; }

    /// <summary>The number of the frame, from 1.</summary>
    public long Frame { get; private set; }

    /// <summary>
    /// The game rests until what this gives is disposed. Held with "using" in a routine, it ends with the routine's owner.
    /// </summary>
    /// <example><code>using var rest = Game.Clock.Pause();</code></example>
    public IDisposable Pause() => rests.Take();

    internal void Advance(double seconds)
    {
        var real = seconds > ShortestFrame ? Math.Min(seconds, LongestFrame) : ShortestFrame;
        RealDelta = (float)real;
        RealTime += real;
        Delta = IsPaused ? 0 : (float)real;
        if (!IsPaused) Time += real;
        Frame++;
    }

    internal bool TakeFixedStep()
    {
        if (FixedTime + FixedDelta > Time + 1e-9) return false;
        FixedTime += FixedDelta;
        return true;
    }
}
