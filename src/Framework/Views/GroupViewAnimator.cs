namespace Pawnhollow.Framework;

/// <summary>Fades a view in and out together with its children.</summary>
public sealed class GroupViewAnimator : Component, IViewHandler, IViewInitializer
{
    [Self] private readonly Element element = null!;

    /// <summary>Seconds for a full fade. A fade that is reversed half-way takes half as long to return.</summary>
    public double Duration { get; init; } = 0.4;

    public Ease Ease { get; init; } = Ease.Linear;

    public void Initialize(bool visible) => element.Opacity = visible ? 1 : 0;

    public Task SetVisibleAnimation(bool visible)
    {
        var to = visible ? 1 : 0;
        return element.Fade(to, Math.Abs(to - element.Opacity) * Duration, Ease);
    }
}
