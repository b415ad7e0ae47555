namespace Pawnhollow.Framework;

/// <summary>Lets a view of the interface fade in and out, with all that lies in it.</summary>
public sealed class GroupViewAnimator : Component, IViewHandler, IViewInitializer
{
    [Self] private readonly Element element = null!;

    /// <summary>Seconds from unseen to seen; who turns back half-way takes half as long.</summary>
    public double Duration { get; init; } = 0.4;

    public Ease Ease { get; init; } = Ease.Linear;

    public void Initialize(bool visible) => element.Opacity = visible ? 1 : 0;

    public Task SetVisibleAnimation(bool visible)
    {
        var to = visible ? 1 : 0;
        return element.Fade(to, Math.Abs(to - element.Opacity) * Duration, Ease);
    }
}
