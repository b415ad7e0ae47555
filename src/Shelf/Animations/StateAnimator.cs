namespace Pawnhollow.Shelf;

/// <summary>Animates an object between named states, such as "visible" and "invisible" for a view. Ignores unknown names.</summary>
public abstract class StateAnimator : Component
{
    /// <summary>Completes when the state is reached. If cancelled, it also completes and leaves everything at its current value.</summary>
    public abstract Task Play(string state, CancellationToken token = default);

    /// <summary>Applies the state immediately.</summary>
    public abstract void SetState(string state);
}
