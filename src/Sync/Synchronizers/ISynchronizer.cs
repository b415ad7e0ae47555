namespace Pawnhollow.Sync;

/// <summary>Synchronises data on this device with its copy in the cloud.</summary>
public interface ISynchronizer : IDisposable
{
    event Action<SynchronizationState>? StateChanged;

    bool IsSynchronizing { get; }

    SynchronizationState State { get; }

    /// <summary>Whether there are newer changes that wait for the next request.</summary>
    bool HasMore { get; }

    /// <summary>The error of the last request, or null if it succeeded.</summary>
    SynchronizationException? Fault { get; }

    /// <summary>Starts the triggers.</summary>
    void Initialize();

    /// <summary>
    /// Compares both sides, transfers what differs, and returns the new state. An error sets <see cref="Fault"/>; only a cancelled request
    /// throws. A new request cancels the running one.
    /// </summary>
    /// <param name="fromState">The state before the request. With <see cref="SynchronizationState.Faulted"/>, it counts as a retry.</param>
    /// <param name="token">Cancels the request.</param>
    Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken token = default);

    /// <summary>Continues from the current state.</summary>
    Task<SynchronizationState> Synchronize(CancellationToken token = default) => Synchronize(State, token);
}
