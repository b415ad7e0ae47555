using System.Globalization;

namespace Pawnhollow;

/// <summary>
/// A child's file as it travels between devices. Of two, the one goes first that has begun anew more often, then the one with which the
/// child has come further.
/// </summary>
public sealed class ProgressionCommit : ICommit
{
    private const string ProgressionKey = "progression";
    private const string WorldsKey = "worlds";

    /// <summary>The form in which this game writes the file. A larger number is one that only a newer game knows.</summary>
    private const int DataFormat = 1;

    private readonly ICommit commit;

    /// <summary>The file as it is saved, with what it says of the child.</summary>
    public ProgressionCommit(byte[] file, ProfileProgression progression, string appVersion, params IReadOnlyList<string> worlds)
    {
        var notes = new Dictionary<string, string>
        {
            [MetadataField.AppVersion] = appVersion,
            [MetadataField.DataGeneration] = progression.Version.ToString(CultureInfo.InvariantCulture),
            [MetadataField.DataFormatInt] = DataFormat.ToString(CultureInfo.InvariantCulture),
            [ProgressionKey] = FieldJsonSerializer.Plain.Serialize(progression),
        };
        if (worlds.Count > 0) notes[WorldsKey] = string.Join(' ', worlds);
        commit = new Commit(file, notes);
    }

    /// <summary>One that comes from the cloud.</summary>
    public ProgressionCommit(ICommit commit) => this.commit = commit;

    public byte[] Data => commit.Data;

    public IReadOnlyDictionary<string, string> Metadata => commit.Metadata;

    /// <summary>
    /// How often the child had begun anew. -1 when nothing tells it, so that anything that a game has written goes before that.
    /// </summary>
    public int Version =>
        Metadata.TryGetValue(MetadataField.DataGeneration, out var version) ? int.Parse(version, CultureInfo.InvariantCulture) : -1;

    public bool IsFromNewerGame => Metadata.ContainsKey(MetadataField.DataFormatInt) && this.GetDataFormatInt() > DataFormat;

    public ProfileProgression Progression => Metadata.TryGetValue(ProgressionKey, out var text) && text.StartsWith('{')
        ? FieldJsonSerializer.Plain.Deserialize<ProfileProgression>(text) ?? new ProfileProgression()
        : new ProfileProgression();

    /// <summary>
    /// The hashes of the files from which this one differs only by what another device had in its bag. Where the child has played on with one of
    /// those, it has come further, whatever the numbers say.
    /// </summary>
    public IReadOnlyList<string> Worlds => Metadata.TryGetValue(WorldsKey, out var worlds) ? worlds.Split(' ') : [];

    /// <summary>Whether the child can have come from there to here: its time of play never falls until it begins anew.</summary>
    public bool CanFollow(ProgressionCommit other) =>
        Version == other.Version ? Progression.PlayTime >= other.Progression.PlayTime : Version > other.Version;

    public int CompareTo(ICommit? other)
    {
        if (other is null) return -1;
        var others = other as ProgressionCommit ?? new ProgressionCommit(other);
        if (others.IsFromNewerGame) return ICommit.WrittenByNewerGame;
        var order = Version.CompareTo(others.Version);
        if (order == 0) order = Progression.CompareTo(others.Progression);
        return -Math.Sign(order);
    }
}
