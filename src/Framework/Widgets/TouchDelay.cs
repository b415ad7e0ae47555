namespace Pawnhollow.Framework;

/// <summary>
/// Ignores taps on an element for a moment. Add it when the contents have moved, because a finger may already be on its way to the old place.
/// </summary>
public sealed class TouchDelay : Component
{
    private const double Duration = 0.6;

    [Self] private readonly Element element = null!;

    protected override void OnStarted() => _ = Run(async () =>
    {
        element.Touchable = false;
        await RealSeconds(Duration);
        element.Touchable = true;
    });
}
