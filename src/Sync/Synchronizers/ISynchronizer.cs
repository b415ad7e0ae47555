namespace Pawnhollow.Sync;

/// <summary>Keeps something on this device in line with its copy in the cloud.</summary>
public interface ISynchronizer : IDisposable
{
    /// <summary>After each change of the state.</summary>
    event Action<SynchronizationState>? StateChanged;

    bool IsSynchronizing { get; }

    SynchronizationState State { get; }

    /// <summary>Whether something has changed here since, and waits until it is time to synchronise it.</summary>
    bool HasMore { get; }

    /// <summary>Why the last request failed. It stays until one succeeds.</summary>
    SynchronizationException? Fault { get; }

    /// <summary>Begins to react to what happens in the game.</summary>
    void Initialize();

    /// <summary>
    /// Looks at both sides, moves what has to be moved, and tells the state that was reached. It fails only when it was given up; a request
    /// that comes while another runs takes its place.
    /// </summary>
    Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken token = default);

    /// <summary>Goes on from where it is.</summary>
    Task<SynchronizationState> Synchronize(CancellationToken token = default) => Synchronize(State, token);
}
