using Pawnhollow.Sync;

namespace Pawnhollow;

/// <summary>
/// Notes on this device how a child's file stands to the one in the cloud. Files are known by their hashes, so that it stays true when only
/// one of the two has reached the disk.
/// </summary>
public sealed class CloudSyncRecord
{
    /// <summary>
    /// How many files that were sent are remembered. If even more answers get lost in a row, the oldest one is taken for that of another
    /// device.
    /// </summary>
    private const int MaxSent = 20;

    /// <summary>
    /// How many <see cref="SameWorldHashes"/> are remembered. As many devices can join saves one after the other while nobody plays on.
    /// </summary>
    private const int MaxWorlds = 8;

    /// <summary>The version in the cloud that this device last read or wrote.</summary>
    [Stored("identifier")] public string Identifier { get; set; } = "";

    /// <summary>The file that lay here and in the cloud when both were last the same.</summary>
    [Stored("agreed")] public string LastSyncedHash { get; set; } = "";

    /// <summary>The file that lay here before, and had to make room for that one.</summary>
    [Stored("replaced")] public string ReplacedHash { get; set; } = "";

    /// <summary>The files that were sent since, of which the cloud has not said whether they have arrived.</summary>
    [Stored("sent")] public List<string> UnconfirmedUploads { get; set; } = [];

    /// <summary>The files from here that the cloud had before, and from which this one has grown.</summary>
    [Stored("past")] public List<string> ConfirmedUploads { get; set; } = [];

    /// <summary>For how long the child had played when a snapshot was last put aside, in seconds. Null when nothing lies there.</summary>
    [Stored("keptAt")] public float? BackupPlayTime { get; set; }

    /// <summary>Whether that snapshot holds something that the child has yet to get from it.</summary>
    [Stored("isOwed")] public bool HasUnmergedItems { get; set; }

    /// <summary>
    /// The last file here that was joined from two saves. Until the child plays on, it has the same world as those in <see cref="SameWorldHashes"/>.
    /// </summary>
    [Stored("joined")] public string MergedHash { get; set; } = "";

    /// <summary>The files with the same world as the <see cref="MergedHash"/> one, which only has more in its bag.</summary>
    [Stored("worlds")] public List<string> SameWorldHashes { get; set; } = [];

    /// <summary>
    /// How far the child had come in the world of the <see cref="MergedHash"/> file, without what it has got from elsewhere. Older games do not
    /// note it.
    /// </summary>
    [Stored("reached")] public ProfileProgression? MergedProgression { get; set; }

    /// <summary>The hash by which a file is known here.</summary>
    public static string HashOf(byte[] file) => CloudStorageUtility.CalculateBase64EncodedMD5(file);

    /// <summary>Whether this is what this device has read or sent before.</summary>
    public bool Knows(IMetadataHolder there) => there.GetIdentifier() == Identifier || UnconfirmedUploads.Contains(there.GetFileHash());

    /// <summary>
    /// Whether the world of a file in the cloud was once the one here, and only things from elsewhere have come into its bag since.
    /// </summary>
    public bool KnowsWorldOf(ProgressionCommit there) => there.Worlds.Any(file => file == LastSyncedHash || UnconfirmedUploads.Contains(file));

    /// <summary>Other files that are known to have the same world as this one.</summary>
    public IReadOnlyList<string> WorldsOf(string file) => file == MergedHash ? SameWorldHashes : [];

    public void Join(string joined, string world, IEnumerable<string> before, ProfileProgression? reached)
    {
        // What was joined before still has the world that it had then.
        if (MergedHash != world) MergedProgression = reached;
        (MergedHash, SameWorldHashes) = (joined, [.. before.Prepend(world).Take(MaxWorlds)]);
    }

    /// <summary>
    /// Whether the child has come further in the cloud than in the world of the <see cref="MergedHash"/> file. What came into the bag does not
    /// count.
    /// </summary>
    public bool HasLostTo(ProgressionCommit there) => MergedProgression is not null && there.Progression.CompareTo(MergedProgression) > 0;

    public void Send(string file) => UnconfirmedUploads = [.. UnconfirmedUploads.Except([file]).TakeLast(MaxSent - 1), file];

    /// <summary>A file has come from the cloud, or from nowhere that is known.</summary>
    public void MarkSynced(string file, string identifier, string replaced = "") =>
        (Identifier, LastSyncedHash, ReplacedHash, UnconfirmedUploads, ConfirmedUploads) = (identifier, file, replaced, [], []);

    /// <summary>The cloud has a file from here, which has grown from all that it had from here before.</summary>
    public void MarkUploaded(string file, string identifier)
    {
        string[] past = [.. ConfirmedUploads, LastSyncedHash, .. UnconfirmedUploads];
        MarkSynced(file, identifier);
        ConfirmedUploads = [.. past.Except([file, ""]).TakeLast(MaxSent)];
    }
}
