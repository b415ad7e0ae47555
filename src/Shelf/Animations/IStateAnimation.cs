namespace Pawnhollow.Shelf;

/// <summary>Leads something to a state over some time.</summary>
public interface IStateAnimation<in T>
{
    /// <summary>Ends when it has arrived. Cancelled, it ends too, and everything stays as it is at that moment.</summary>
    Task Play(T state, CancellationToken token = default);
}
