namespace Pawnhollow;

/// <summary>
/// Sync state between the local save of a profile and its copy in the cloud. Saves are identified by their hashes, so the record stays true
/// even if a power loss has left only the save or only the record up to date.
/// </summary>
public sealed class CloudSyncRecord
{
    /// <summary>
    /// Maximum length of <see cref="UnconfirmedUploads"/> and <see cref="ConfirmedUploads"/>. If more responses than that get lost in a
    /// row, the oldest upload is taken for that of another device.
    /// </summary>
    private const int MaxUploads = 20;

    /// <summary>
    /// Maximum length of <see cref="SameWorldHashes"/>. It grows each time a device merges the save before the profile is played again.
    /// </summary>
    private const int MaxSameWorldHashes = 8;

    /// <summary>The storage of the profile when this was recorded. Empty before the first upload.</summary>
    [Stored("storage")] public string StorageId { get; set; } = "";

    /// <summary>Version id of the cloud save that this device last read or wrote.</summary>
    [Stored("identifier")] public string Identifier { get; set; } = "";

    /// <summary>Hash of the last save that both this device and the cloud had.</summary>
    [Stored("agreed")] public string LastSyncedHash { get; set; } = "";

    /// <summary>Progress of that save. Null before the first sync.</summary>
    [Stored("agreedProgress")] public ProfileProgression? LastSyncedProgression { get; set; }

    /// <summary>
    /// Hash of the local save that <see cref="LastSyncedHash"/> replaced. After a power loss, that old save may be back on the disk.
    /// </summary>
    [Stored("replaced")] public string ReplacedHash { get; set; } = "";

    /// <summary>Hashes of the uploads since the last sync whose confirmation is missing. They may have reached the cloud or not.</summary>
    [Stored("sent")] public List<string> UnconfirmedUploads { get; set; } = [];

    /// <summary>Hashes of earlier uploads of this device. The current save is a later version of them.</summary>
    [Stored("past")] public List<string> ConfirmedUploads { get; set; } = [];

    /// <summary>Play time in seconds when the backup (`.kept`) was last written. Null if there is none.</summary>
    [Stored("keptAt")] public float? BackupPlayTime { get; set; }

    /// <summary>Whether the backup has items that are not merged into the current save yet.</summary>
    [Stored("isOwed")] public bool HasUnmergedItems { get; set; }

    /// <summary>
    /// Hash of the last save that this device merged from two. Until the profile is played again, it differs from
    /// <see cref="SameWorldHashes"/> only by the merged items.
    /// </summary>
    [Stored("joined")] public string MergedHash { get; set; } = "";

    /// <summary>Hashes of the saves from which the <see cref="MergedHash"/> save differs only by merged items.</summary>
    [Stored("worlds")] public List<string> SameWorldHashes { get; set; } = [];

    /// <summary>Progress of the <see cref="MergedHash"/> save without the merged items.</summary>
    [Stored("reached")] public ProfileProgression? MergedProgression { get; set; }

    /// <summary>Returns the hash of a save in the format of the cloud's metadata: MD5 as Base64.</summary>
    public static string HashOf(byte[] file) => CloudStorageUtility.CalculateBase64EncodedMD5(file);

    /// <summary>Whether the cloud save is the last one that this device read or wrote, or one of its unconfirmed uploads.</summary>
    public bool Knows(IMetadataHolder there) => there.GetIdentifier() == Identifier || UnconfirmedUploads.Contains(there.GetFileHash());

    /// <summary>Whether the cloud save is one that this device had, plus items that another device has merged into it.</summary>
    public bool KnowsWorldOf(ProgressionCommit there) => there.Worlds.Any(hash => hash == LastSyncedHash || UnconfirmedUploads.Contains(hash));

    /// <summary>Hashes of other saves that are known to have the same world as this one.</summary>
    public IReadOnlyList<string> WorldsOf(string hash) => hash == MergedHash ? SameWorldHashes : [];

    /// <summary>Records that the items of a losing save were merged into the winner.</summary>
    /// <param name="merged">Hash of the merged save.</param>
    /// <param name="winner">Hash of the winning save.</param>
    /// <param name="sameWorld">Hashes of saves with the same world as the winner.</param>
    /// <param name="progression">Progress of the winner without the merged items.</param>
    public void RecordMerge(string merged, string winner, IEnumerable<string> sameWorld, ProfileProgression? progression)
    {
        // If the winner is itself a merged save, keep the progress that it had without merged items.
        if (MergedHash != winner) MergedProgression = progression;
        (MergedHash, SameWorldHashes) = (merged, [.. sameWorld.Prepend(winner).Take(MaxSameWorldHashes)]);
    }

    /// <summary>Whether the cloud save is ahead of the <see cref="MergedHash"/> save. Merged items don't count.</summary>
    public bool HasLostTo(ProgressionCommit there) => MergedProgression is not null && there.Progression.CompareTo(MergedProgression) > 0;

    /// <summary>Records an upload before it begins, because its confirmation may get lost.</summary>
    public void RecordUpload(string hash) => UnconfirmedUploads = [.. UnconfirmedUploads.Except([hash]).TakeLast(MaxUploads - 1), hash];

    /// <summary>
    /// Records that the local save has come from the cloud. Empty texts stand for an unknown origin: the cloud save then counts as that of
    /// another device.
    /// </summary>
    public void MarkSynced(string hash, string identifier, string replaced = "") =>
        (Identifier, LastSyncedHash, ReplacedHash, UnconfirmedUploads, ConfirmedUploads) = (identifier, hash, replaced, [], []);

    /// <summary>Records that the cloud has this local save, a later version of all earlier uploads.</summary>
    public void MarkUploaded(string hash, string identifier)
    {
        string[] past = [.. ConfirmedUploads, LastSyncedHash, .. UnconfirmedUploads];
        MarkSynced(hash, identifier);
        ConfirmedUploads = [.. past.Except([hash, ""]).TakeLast(MaxUploads)];
    }
}
