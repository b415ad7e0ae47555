namespace Pawnhollow.Family;

/// <summary>Detects two taps with four fingers at once: adults can do that, small hands rarely do.</summary>
/// <param name="isWatching">Whether taps count at the moment.</param>
/// <param name="triggered">Called once, after the second tap.</param>
public sealed class VideoSkipCheatDetector(Func<bool> isWatching, Action triggered) : Component
{
    /// <summary>Touches within this time in seconds count as simultaneous: fingers never land at exactly the same moment.</summary>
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
