namespace Pawnhollow.Shelf;

/// <summary>Custom animation to a state.</summary>
public interface IStateAnimation<in T>
{
    /// <summary>Completes when the state is reached. If cancelled, it also completes and leaves everything at its current value.</summary>
    Task Play(T state, CancellationToken token = default);
}
