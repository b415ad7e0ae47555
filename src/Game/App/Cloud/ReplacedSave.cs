namespace Pawnhollow;

/// <summary>
/// Keeps the loser of two saves as a backup (`.kept`) beside the current save, until the profile has been played for a while. Items that
/// only the backup has are merged into the current save.
/// </summary>
/// <param name="load">Loads the current save. Null if there is none.</param>
internal sealed class ReplacedSave(
    IProfile profile, CloudSyncRecordFile syncRecord, SaveMerger saveMerger, DataFolder folder, Func<byte[]?> load, Log log)
{
    /// <summary>Seconds of play after which the backup is deleted: by then a child has noticed if something is missing.</summary>
    private const float RetentionPlayTime = 600;

    private readonly string backupPath = StorageUtility.GetKeptSavePath(profile.Id);

    /// <summary>
    /// Prepares replacing the local save. Returns the local save, the backup to write, and the better save with the items that only the
    /// local one has. The last is null if there are none.
    /// </summary>
    public (byte[]? Before, byte[]? Kept, byte[]? More) Compare(byte[] better)
    {
        if (load() is not { } file) return default;
        var backup = AddUnmergedItems(file);
        return (file, backup, TryMerge(better, backup, isPast: CloudSyncRecord.HashOf(file) == syncRecord.Record.LastSyncedHash));
    }

    /// <summary>Backs up a cloud save before the local one replaces it there.</summary>
    /// <param name="loser">The cloud save.</param>
    /// <param name="playTime">Play time of the local save, in seconds.</param>
    public async Task BackUp(byte[] loser, float playTime)
    {
        var (backup, hasUnmergedItems) = await Work(() =>
        {
            var backup = AddUnmergedItems(loser);
            return (backup, load() is { } file && TryMerge(file, backup) is not null);
        });
        // Write the flag first. If the backup is never written, the flag does no harm: merging adds nothing twice.
        syncRecord.Change(record => (record.BackupPlayTime, record.HasUnmergedItems) = (playTime, hasUnmergedItems));
        await Write(backup);
    }

    /// <summary>Returns when the backup is on the disk. If it throws, the save must not be replaced.</summary>
    public async Task Write(byte[] loser)
    {
        folder.WriteSoon(backupPath, loser);
        // Wait for all files, not only for the backup: after a power loss, the sync state must match the save on the disk.
        await Work(folder.TryFlush);
        if (!folder.IsFlushed(backupPath))
            throw new IOException($"Backup {folder.PathOf(backupPath)} could not be written. The current save was not replaced.");
    }

    /// <summary>
    /// Returns the current save, and the same with the items that only the backup has. The second is null if there are none.
    /// </summary>
    public (byte[]? Before, byte[]? More) MergeMissingItems() =>
        load() is { } file && folder.Read(backupPath) is { } backup ? (file, TryMerge(file, backup)) : default;

    /// <summary>Deletes the backup if all its items are merged and the profile has been played for long enough.</summary>
    public void DeleteIfObsolete(float playTime)
    {
        if (syncRecord.Record.HasUnmergedItems || !(playTime >= syncRecord.Record.BackupPlayTime + RetentionPlayTime)) return;
        folder.Delete(backupPath);
        syncRecord.Change(record => record.BackupPlayTime = null);
    }

    /// <summary>Only one backup is kept, so the new one takes over the unmerged items of the old one.</summary>
    private byte[] AddUnmergedItems(byte[] loser) =>
        syncRecord.Record.HasUnmergedItems && folder.Read(backupPath) is { } oldBackup ? TryMerge(loser, oldBackup) ?? loser : loser;

    /// <summary>
    /// Returns null if nothing is added, or if the other save is unreadable: the better one is not rejected for a few coins.
    /// </summary>
    private byte[]? TryMerge(byte[] better, byte[] other, bool isPast = false)
    {
        try
        {
            return saveMerger.Merge(better, other, isPast);
        }
        catch (UnreadableDataException exception)
        {
            log.Warn($"The replaced save of profile {profile.Id} can't be merged and is only kept as a backup: {exception.Message}");
            return null;
        }
    }
}
