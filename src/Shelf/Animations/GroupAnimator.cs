namespace Pawnhollow.Shelf;

/// <summary>Lets a part of the interface appear and vanish with all that lies in it.</summary>
public sealed class GroupAnimator : StateAnimator<GroupState>
{
    [Self] private readonly Element element = null!;

    protected override Task Apply(GroupState state, bool atOnce, CancellationToken token)
    {
        element.Touchable = state.BlocksTouches;
        return element.Fade(state.Alpha, atOnce ? 0 : state.Duration, state.Ease, token: token);
    }
}
