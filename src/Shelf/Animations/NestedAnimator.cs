namespace Pawnhollow.Shelf;

/// <summary>Leads other animators to states of theirs, all at the same time: such as a banner and whoever stands before it.</summary>
public sealed class NestedAnimator : StateAnimator<NestedState[]>
{
    protected override Task Apply(NestedState[] state, bool atOnce, CancellationToken token)
    {
        if (!atOnce) return All(state.SelectMany(one => one.Animators.Select(animator => animator.Play(one.StateName, token))).ToArray());
        foreach (var one in state)
        {
            foreach (var animator in one.Animators) animator.SetState(one.StateName);
        }
        return Task.CompletedTask;
    }
}
