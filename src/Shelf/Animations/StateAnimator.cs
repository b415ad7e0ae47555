namespace Pawnhollow.Shelf;

/// <summary>
/// Knows how something looks in a few named states, and leads it there. Views have the states "visible" and "invisible". A name that
/// it does not know means nothing to it.
/// </summary>
public abstract class StateAnimator : Component
{
    /// <summary>Ends when the state is reached. Cancelled, it ends too, and everything stays as it is at that moment.</summary>
    public abstract Task Play(string state, CancellationToken token = default);

    /// <summary>Shows the state at once.</summary>
    public abstract void SetState(string state);
}
