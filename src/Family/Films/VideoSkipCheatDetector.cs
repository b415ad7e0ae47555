namespace Pawnhollow.Family;

/// <summary>Notices when a grown-up lays four fingers on the screen at once, twice: small hands don't.</summary>
/// <param name="isWatching">Whether it counts just now.</param>
/// <param name="triggered">What happens then, once.</param>
public sealed class VideoSkipCheatDetector(Func<bool> isWatching, Action triggered) : Component
{
    /// <summary>Four fingers never come down in the very same moment. Within so many seconds counts as at once.</summary>
    private const double AtOnce = 0.25;

    private double since;
    private int together;
    private int repetitions;
    private bool areDown;

    public int SimultaneousTouches { get; init; } = 4;

    public int EventThreshold { get; init; } = 2;

    protected override void Update()
    {
        areDown &= Game.Input.Touches.Count() >= SimultaneousTouches;
        if (areDown || !isWatching() || Game.Input.TouchesBegan == 0) return;
        if (Game.Clock.RealTime - since > AtOnce) (since, together) = (Game.Clock.RealTime, 0);
        together += Game.Input.TouchesBegan;
        areDown = together >= SimultaneousTouches && Game.Input.Touches.Count() >= SimultaneousTouches;
        if (!areDown || ++repetitions < EventThreshold) return;
        Enabled = false;
        triggered();
    }
}
