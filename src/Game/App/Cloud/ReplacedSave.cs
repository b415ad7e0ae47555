namespace Pawnhollow;

/// <summary>
/// Keeps a save that had to make room for a better one, beside the child's file, until the child has played on for a while. What the child
/// has only in that save is owed to it.
/// </summary>
internal sealed class ReplacedSave(IProfile profile, CloudSyncRecordFile notes, SaveMerger saveMerger, DataFolder folder, Log log)
{
    /// <summary>After so many seconds of play a save is no longer kept: by then a child has noticed if it misses something.</summary>
    private const float PlayedOn = 600;

    private readonly string path = StorageUtility.GetProfileSavePath(profile.Id);
    private readonly string name = StorageUtility.GetKeptSavePath(profile.Id);

    /// <summary>
    /// Gives the child's file, what is to be kept of it when a better one takes its place, and the better one with what the child gets in
    /// addition. The last is null when that is nothing.
    /// </summary>
    public (byte[]? Before, byte[]? Kept, byte[]? More) Compare(byte[] better)
    {
        if (folder.Read(path) is not { } file) return default;
        var kept = AddOwed(file);
        return (file, kept, Join(better, kept, isPast: CloudSyncRecord.HashOf(file) == notes.Note.LastSyncedHash));
    }

    /// <summary>Keeps one from the cloud, which the child's own replaces there.</summary>
    /// <param name="loser">The file.</param>
    /// <param name="playTime">For how long the child has played here, in seconds.</param>
    public async Task BackUp(byte[] loser, float playTime)
    {
        var (kept, isOwed) = await Work(() =>
        {
            var kept = AddOwed(loser);
            return (kept, folder.Read(path) is { } file && Join(file, kept) is not null);
        });
        // First the note: what is owed once too often is not given twice.
        notes.Change(note => (note.BackupPlayTime, note.HasUnmergedItems) = (playTime, isOwed));
        await Write(kept);
    }

    /// <summary>Returns when it is safe. When that fails, nothing may take its place.</summary>
    public async Task Write(byte[] loser)
    {
        folder.WriteSoon(name, loser);
        // The child's own file too: after an empty battery the note must know what lies there.
        await Until(() => (folder.IsFlushed(name) && folder.IsFlushed(path) && notes.IsSafe) || !folder.IsPersistent);
        if (!folder.IsFlushed(name)) throw new IOException($"{folder.PathOf(name)} can't be written, so nothing takes the place of what should lie there.");
    }

    /// <summary>The child's file, and the same with all that is owed to the child; null when that is nothing.</summary>
    public (byte[]? Before, byte[]? More) MergeMissingItems() =>
        folder.Read(path) is { } file && folder.Read(name) is { } kept ? (file, Join(file, kept)) : default;

    /// <summary>Deletes it when the child misses nothing.</summary>
    public void DeleteIfObsolete(float playTime)
    {
        if (notes.Note.HasUnmergedItems || !(playTime >= notes.Note.BackupPlayTime + PlayedOn)) return;
        folder.Delete(name);
        notes.Change(note => note.BackupPlayTime = null);
    }

    /// <summary>A save to keep, with what the child has yet to get from the one that is kept now, since only one file is kept.</summary>
    private byte[] AddOwed(byte[] loser) => notes.Note.HasUnmergedItems && folder.Read(name) is { } owed ? Join(loser, owed) ?? loser : loser;

    /// <summary>
    /// Joins two saves. Null when nothing is added, or when the other one can't be read: the better one is not given up for a few coins.
    /// </summary>
    private byte[]? Join(byte[] better, byte[] other, bool isPast = false)
    {
        try
        {
            return saveMerger.Merge(better, other, isPast);
        }
        catch (UnreadableDataException exception)
        {
            log.Warn($"What the child {profile.Id} has only in another save can't be read, and is only kept beside its file: {exception.Message}");
            return null;
        }
    }
}
