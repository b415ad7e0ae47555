using Pawnhollow.Sync;

namespace Pawnhollow;

/// <summary>
/// What lies beside a child's file and says how it stands to the one in the cloud. Files are known by their hashes, so that it stays true
/// when only one of the two has reached the disk.
/// </summary>
public sealed class CloudNote
{
    /// <summary>So many answers may be lost in a row until something that was sent is taken for that of another device.</summary>
    private const int MostSent = 20;

    /// <summary>So many devices may join something without anybody playing on.</summary>
    private const int MostWorlds = 8;

    /// <summary>The version in the cloud that this device last read or wrote.</summary>
    [Stored("identifier")] public string Identifier { get; set; } = "";

    /// <summary>The file that was here and there then.</summary>
    [Stored("agreed")] public string Agreed { get; set; } = "";

    /// <summary>The file that had to make room for it here.</summary>
    [Stored("replaced")] public string Replaced { get; set; } = "";

    /// <summary>The files that were sent since, of which the cloud has not said whether they have arrived.</summary>
    [Stored("sent")] public List<string> Sent { get; set; } = [];

    /// <summary>For how long the child had played when a snapshot was last put aside, in seconds. Null when nothing lies there.</summary>
    [Stored("keptAt")] public float? KeptAt { get; set; }

    /// <summary>Whether that snapshot holds something that the child has yet to get from it.</summary>
    [Stored("isOwed")] public bool IsOwed { get; set; }

    /// <summary>The last file here that was joined from two. As long as nobody has played on with it, its world is that of others.</summary>
    [Stored("joined")] public string Joined { get; set; } = "";

    /// <summary>Those others.</summary>
    [Stored("worlds")] public List<string> Worlds { get; set; } = [];

    /// <summary>How far the child had come in the world of that file, without what it has got from elsewhere. Older games do not note it.</summary>
    [Stored("reached")] public ProfileProgression? Reached { get; set; }

    /// <summary>By which it knows a file.</summary>
    public static string HashOf(byte[] file) => CloudStorageUtility.CalculateBase64EncodedMD5(file);

    /// <summary>Whether this is what this device has read or sent before.</summary>
    public bool Knows(IMetadataHolder there) => there.GetIdentifier() == Identifier || Sent.Contains(there.GetFileHash());

    /// <summary>Whether the child had the world of another file here, before it got more into its bag elsewhere.</summary>
    public bool KnowsWorldOf(ProgressionCommit there) => there.Worlds.Any(file => file == Agreed || Sent.Contains(file));

    /// <summary>The worlds of a file, besides its own.</summary>
    public IReadOnlyList<string> WorldsOf(string file) => file == Joined ? Worlds : [];

    public void Join(string joined, string world, IEnumerable<string> before, ProfileProgression? reached)
    {
        // What was joined before still has the world that it had then.
        if (Joined != world) Reached = reached;
        (Joined, Worlds) = (joined, [.. before.Prepend(world).Take(MostWorlds)]);
    }

    /// <summary>Whether something else has won over the world of the file that was joined here. What came into the bag says nothing about that.</summary>
    public bool HasLostTo(ProgressionCommit there) => Reached is not null && there.Progression.CompareTo(Reached) > 0;

    public void Send(string file) => Sent = [.. Sent.Except([file]).TakeLast(MostSent - 1), file];

    public void Agree(string file, string identifier, string replaced = "") =>
        (Identifier, Agreed, Replaced, Sent) = (identifier, file, replaced, []);
}
