/*
 * A change of the view reaches the toggle through Follow, and a change of the toggle reaches the
 * view through Lead; isFollowing keeps the first from triggering the second.
 */
namespace Pawnhollow.Shelf;

/// <summary>Synchronises a toggle with the visibility of a view, in both directions.</summary>
public sealed class ViewToggler(View target) : Component
{
    [Self] private readonly Toggle toggle = null!;

    private bool isFollowing;

    protected override void OnStarted()
    {
        target.VisibleChanged += Follow;
        toggle.Changed += Lead;
        // Events report only later changes, so the toggle takes the current state here.
        Follow(target);
    }

    protected override void OnDestroyed()
    {
        target.VisibleChanged -= Follow;
        toggle.Changed -= Lead;
    }

    private void Lead(bool visible)
    {
        if (!isFollowing) target.IfAlive()?.SetVisible(visible);
    }

    private void Follow(IView view)
    {
        isFollowing = true;
        toggle.Value = view.Visible;
        isFollowing = false;
    }
}
