namespace Pawnhollow.Shelf;

/// <summary>Plays states of other animators in parallel, such as those of a banner and the character in front of it.</summary>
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
