namespace Pawnhollow;

/// <summary>
/// Lets scenery fade that stands behind the paper in front while no more than its tip would peep out there, as if that lay on the bar.
/// </summary>
public sealed class FadingTip : Component
{
    /// <summary>So much of its height is a tip.</summary>
    private const float Tip = 0.4f;

    private const double FadingTime = 0.2;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;
    [Child] private readonly Sprite picture = null!;

    private (float Top, float Height) body;
    private bool isHidden;

    protected override void Started()
    {
        var bounds = picture.WorldBounds;
        body = (bounds.Bottom, bounds.Height);
        isHidden = IsBehind();
        picture.Opacity = isHidden ? 0 : 1;
    }

    protected override void LateStep()
    {
        if (IsBehind() == isHidden) return;
        isHidden = !isHidden;
        StopRoutines();
        var (from, to) = (picture.Opacity, isHidden ? 0 : 1);
        _ = Run(async () => await Tween(FadingTime, Ease.Linear, t => picture.Opacity = from + (to - from) * t));
    }

    private bool IsBehind() => horizon?.Front is { } front && body.Top - front < Tip * body.Height;
}
