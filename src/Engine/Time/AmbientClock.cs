namespace Pawnhollow.Engine;

/// <summary>
/// The air in which all breathes, sways and drifts. It drops when nobody has touched anything for a while, so gently that no eye sees it, and is
/// back with the next touch. What goes slower needs fewer pictures to go as softly, and the computer can rest.
/// </summary>
public sealed class AmbientClock
{
    /// <summary>Seconds after a touch in which it blows as ever, and those in which it drops then.</summary>
    private const double IdleTimeout = 10;
    private const float Dropping = 20;

    /// <summary>The strength that is left of it then.</summary>
    private const float Calmest = 0.25f;

    /// <summary>Seconds that it takes to come back.</summary>
    private const float Rising = 1;

    /// <summary>Seconds after which the fastest haste that was felt is forgotten.</summary>
    private const float Memory = 1;

    private readonly Clock clock;
    private double raised;
    private float felt = 1;
    private bool isStirred;

    internal AmbientClock(Clock clock) => this.clock = clock;

    /// <summary>How fast all goes that only breathes, sways or drifts: 1 while somebody plays, and never 0.</summary>
    public float Speed { get; private set; } = 1;

    /// <summary>The clock for such things, in seconds of play. It goes more slowly in a light wind.</summary>
    public double Time { get; private set; }

    /// <summary>Whether nobody has touched anything for a while.</summary>
    internal bool IsDropping => clock.RealTime >= raised + IdleTimeout;

    /// <summary>
    /// How fast the fastest thing goes that no eye follows; 1 is as fast as such a thing can be. It decides how many pictures a game at rest needs.
    /// </summary>
    internal float MotionSpeed => isStirred ? 1 : Math.Max(felt, Speed);

    /// <summary>Brings it back, since somebody plays, or watches what is shown.</summary>
    public void Reset() => (raised, felt) = (clock.RealTime, 1);

    /// <summary>Has the next picture come soon, since something begins to move. Only that one tells how fast it is.</summary>
    internal void ExpectMotion() => isStirred = true;

    /// <summary>Raises the <see cref="MotionSpeed"/> to that of something that moves.</summary>
    internal void ReportMotion(float haste) => felt = Math.Clamp(haste, felt, 1);

    /// <summary>Lets it rise or drop by one frame.</summary>
    internal void Advance()
    {
        var change = (1 - Calmest) * clock.RealDelta;
        Speed = IsDropping ? Math.Max(Calmest, Speed - change / Dropping) : Math.Min(1, Speed + change / Rising);
        felt = Math.Max(0, felt - clock.RealDelta / Memory);
        Time += clock.Delta * Speed;
        isStirred = false;
    }
}
