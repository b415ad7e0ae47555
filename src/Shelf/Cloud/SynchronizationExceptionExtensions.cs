using Pawnhollow.Sync;

namespace Pawnhollow.Shelf;

public static class SynchronizationExceptionExtensions
{
    /// <summary>The fault as it is now. The one that a synchroniser holds counts on.</summary>
    public static SynchronizationException Clone(this SynchronizationException fault) =>
        new(fault.State, fault.InnerException) { IsAllSent = fault.IsAllSent, RecoverAttempts = fault.RecoverAttempts };
}
