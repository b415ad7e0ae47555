namespace Pawnhollow.Sync;

/// <summary>How far this device and the cloud agree. The state of several synchronisers is the lowest of theirs.</summary>
public enum SynchronizationState
{
    /// <summary>The last request has failed; <see cref="ISynchronizer.Fault"/> says why.</summary>
    Faulted = 0,

    /// <summary>No request has ended yet.</summary>
    None = 1,

    NonSynchronized = 2,

    Synchronized = 3,
}
