using System.Globalization;

namespace Pawnhollow;

/// <summary>
/// A profile's save with its metadata, as it is stored in the cloud. Of two saves, the one with more progress is ahead.
/// </summary>
public sealed class ProgressionCommit : ICommit
{
    private const string ProgressionKey = "progression";
    private const string WorldsKey = "worlds";

    /// <summary>Version of the file format. A save with a higher number was written by a newer game.</summary>
    private const int DataFormat = 1;

    private readonly ICommit commit;

    /// <summary>Creates the metadata for a local save.</summary>
    public ProgressionCommit(byte[] file, ProfileProgression progression, string appVersion, params IReadOnlyList<string> worlds)
    {
        var metadata = new Dictionary<string, string>
        {
            [MetadataField.AppVersion] = appVersion,
            [MetadataField.DataGeneration] = progression.Version.ToString(CultureInfo.InvariantCulture),
            [MetadataField.DataFormatInt] = DataFormat.ToString(CultureInfo.InvariantCulture),
            [ProgressionKey] = FieldJsonSerializer.Untyped.Serialize(progression),
        };
        if (worlds.Count > 0) metadata[WorldsKey] = string.Join(' ', worlds);
        commit = new Commit(file, metadata);
    }

    /// <summary>Wraps a save from the cloud.</summary>
    public ProgressionCommit(ICommit commit) => this.commit = commit;

    public byte[] Data => commit.Data;

    public IReadOnlyDictionary<string, string> Metadata => commit.Metadata;

    /// <summary>Number of resets of the profile. -1 without metadata, so that every save of a game is ahead of it.</summary>
    public int Version =>
        Metadata.TryGetValue(MetadataField.DataGeneration, out var version) ? int.Parse(version, CultureInfo.InvariantCulture) : -1;

    public bool IsFromNewerGame => Metadata.ContainsKey(MetadataField.DataFormatInt) && this.GetDataFormatInt() > DataFormat;

    public ProfileProgression Progression => Metadata.TryGetValue(ProgressionKey, out var text) && text.StartsWith('{')
        ? FieldJsonSerializer.Untyped.Deserialize<ProfileProgression>(text) ?? new ProfileProgression()
        : new ProfileProgression();

    /// <summary>
    /// Hashes of the saves from which this one differs only by items merged from another device. A later version of one of them is ahead,
    /// whatever the numbers say.
    /// </summary>
    public IReadOnlyList<string> Worlds => Metadata.TryGetValue(WorldsKey, out var worlds) ? worlds.Split(' ') : [];

    /// <summary>Whether this can be a later version of the other save: play time never decreases, except by a reset.</summary>
    public bool CanFollow(ProgressionCommit other) =>
        Version == other.Version ? Progression.PlayTime >= other.Progression.PlayTime : Version > other.Version;

    public int CompareTo(ICommit? other)
    {
        if (other is null) return -1;
        var others = other as ProgressionCommit ?? new ProgressionCommit(other);
        if (others.IsFromNewerGame) return ICommit.WrittenByNewerGame;
        // Without metadata, a save has no version.
        var order = Math.Min(Version, others.Version) < 0 ? Version.CompareTo(others.Version) : Progression.CompareTo(others.Progression);
        return -Math.Sign(order);
    }
}
