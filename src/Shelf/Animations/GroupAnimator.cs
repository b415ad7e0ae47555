/*
 * Sets touch handling at once, then leaves the opacity to the element's own Fade, with duration 0
 * for an immediate change.
 */
namespace Pawnhollow.Shelf;

/// <summary>Fades an element with all its children.</summary>
public sealed class GroupAnimator : StateAnimator<GroupState>
{
    [Self] private readonly Element element = null!;

    protected override Task Apply(GroupState state, bool atOnce, CancellationToken token)
    {
        element.Touchable = state.BlocksTouches;
        return element.Fade(state.Alpha, atOnce ? 0 : state.Duration, state.Ease, token: token);
    }
}
