namespace Pawnhollow.Sync;

/// <summary>The progress of one child as a snapshot. What is in it, and which of two goes first, only the game knows.</summary>
public interface IProfileStateManager : IDisposable
{
    /// <summary>While the child plays, and when it leaves, after each time that something was saved.</summary>
    event Action? StateChanged;

    /// <summary>Whether the child has something better by now than the game that is still open, which has to begin again.</summary>
    bool IsGameOutdated { get; }

    /// <summary>What the child has by now; null when it has nothing here.</summary>
    Task<ICommit?> GetState();

    /// <summary>
    /// Which of the two goes first, in the numbers of <see cref="ICommit"/>. What the child had before is no rival of what it has now: they
    /// are weighed only when both sides have gone on since they last agreed.
    /// </summary>
    int Compare(ICommit here, ICommit there);

    /// <summary>Remembers, as long as the progress itself lasts, that this may lie in the cloud.</summary>
    void MarkSending(ICommit here);

    /// <summary>Remembers that this is what lies in the cloud now.</summary>
    void MarkSynced(ICommit here, IMetadataHolder there);

    /// <summary>Whether the child has nothing here that the cloud did not have when it last answered.</summary>
    Task<bool> IsFullyUploaded();

    /// <summary>
    /// Fails with a <see cref="ProfileStateSynchronizationException"/> when the child plays, or has gone on since a caller last asked what it
    /// has: then it could not be replaced.
    /// </summary>
    void ThrowIfInUse();

    /// <summary>
    /// Replaces all that the child has here, and keeps it aside; with null it has nothing any more. Fails as
    /// <see cref="ThrowIfInUse"/> does.
    /// </summary>
    /// <returns>Whether the child has even more now, of which the cloud does not know.</returns>
    Task<bool> SetState(ICommit? state);

    /// <summary>Keeps a snapshot that has lost, until the child has played on with the other. Returns when it is safe.</summary>
    Task KeepReplaced(ICommit loser);

    /// <summary>
    /// Gives the child what it had only in a snapshot that has lost. Fails as <see cref="ThrowIfInUse"/> does when that has to wait.
    /// </summary>
    /// <returns>Whether the child has more now, of which the cloud does not know.</returns>
    Task<bool> ApplyPendingMerge();
}
