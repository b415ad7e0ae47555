namespace Pawnhollow.Sync;

/// <summary>How far this device and the cloud agree. Of several, the lowest counts.</summary>
public enum SynchronizationState
{
    /// <summary>The last request has failed, and there is a fault that says why.</summary>
    Faulted = 0,

    /// <summary>The cloud was not asked yet.</summary>
    None = 1,

    NonSynchronized = 2,

    Synchronized = 3,
}
