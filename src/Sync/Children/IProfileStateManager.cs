namespace Pawnhollow.Sync;

/// <summary>
/// Gives the synchronisers access to the progress of one profile, as a snapshot. Only the game knows its content and which of two snapshots
/// wins.
/// </summary>
public interface IProfileStateManager : IDisposable
{
    /// <summary>Raised after each save of the running game, and after the last one when the player has left.</summary>
    event Action? StateChanged;

    /// <summary>
    /// The current snapshot, or null if the profile has no progress here. Also begins to watch for new progress, see
    /// <see cref="ThrowIfInUse"/>.
    /// </summary>
    Task<ICommit?> GetState();

    /// <summary>
    /// Returns which snapshot wins, with the values of <see cref="ICommit"/>. A snapshot always wins against its own earlier versions, even
    /// if it has fewer coins. The content is compared only if both sides have changed since the last synchronisation.
    /// </summary>
    int Compare(ICommit here, ICommit there);

    /// <summary>
    /// Records that this snapshot is being uploaded, and may arrive even if no response does. The record is stored, so it survives a
    /// restart.
    /// </summary>
    void MarkSending(ICommit here);

    /// <summary>Records that the cloud has this snapshot now.</summary>
    void MarkSynced(ICommit here, IMetadataHolder there);

    /// <summary>Whether the cloud had all progress of this device when it last answered.</summary>
    /// <param name="ignoresTime">Whether play time alone is no progress. It also passes while only the title is shown.</param>
    Task<bool> IsFullyUploaded(bool ignoresTime = false);

    /// <summary>
    /// Throws a <see cref="ProfileStateSynchronizationException"/> if the progress can't be replaced now: the profile is playing, or has
    /// new progress since the last <see cref="GetState"/>.
    /// </summary>
    void ThrowIfInUse();

    /// <summary>
    /// Replaces the progress on this device and keeps a backup of it; null deletes all of it. Throws like <see cref="ThrowIfInUse"/>.
    /// </summary>
    /// <returns>True if items of the old progress were merged into the new one, so that this device has more than the cloud.</returns>
    Task<bool> SetState(ICommit? state);

    /// <summary>
    /// Backs up the losing snapshot until the player has gone on with the other one for a while. Returns when the backup is on the disk.
    /// </summary>
    Task KeepReplaced(ICommit loser);

    /// <summary>
    /// Merges the items that only the losing snapshot has into the current progress. Throws like <see cref="ThrowIfInUse"/> if that has to
    /// wait.
    /// </summary>
    /// <returns>True if this device now has more than the cloud.</returns>
    Task<bool> ApplyPendingMerge();
}
