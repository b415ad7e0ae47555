namespace Pawnhollow.Shelf;

public static class SynchronizationExceptionExtensions
{
    /// <summary>Copies the exception in its current state, because the synchroniser keeps updating its own.</summary>
    public static SynchronizationException Clone(this SynchronizationException fault) =>
        new(fault.State, fault.InnerException) { IsAllSent = fault.IsAllSent, RecoverAttempts = fault.RecoverAttempts };
}
