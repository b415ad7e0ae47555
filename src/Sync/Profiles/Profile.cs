namespace Pawnhollow.Sync;

/// <summary>A profile as it is stored in the profile list.</summary>
[Stored("Profile")]
public class Profile : IProfile, ISerializationCallbacks
{
    /// <summary>The id of the profile that is used until another one is chosen.</summary>
    public const string FallbackId = "auto";

    private readonly List<IProfileMetadata> metadata = [];

    /// <summary>The stored form of the metadata. Also keeps entries that only a newer version of the game knows.</summary>
    [Stored("data"), StoredWithType] private List<object?> data = [];

    public Profile()
    {
    }

    public Profile(string id, string nickname, params IEnumerable<IProfileMetadata> metadata)
    {
        (Id, Nickname) = (id, nickname);
        this.metadata = [.. metadata];
    }

    [Stored("id")] public string Id { get; set; } = FallbackId;

    [Stored("nickname")] public string Nickname { get; set; } = "";

    public IList<IProfileMetadata> Metadata => metadata;

    public event Action<IProfile>? InternalUpdated;

    /// <summary>Creates an independent copy with its own metadata list.</summary>
    public static Profile CopyOf(IProfile profile) =>
        new(profile.Id, profile.Nickname, profile.Metadata) { data = profile is Profile { data: var unknown } ? [.. unknown] : [] };

    public void InternalUpdate() => InternalUpdated.Raise(this);

    public bool Equals(IProfile? other) => other is not null && other.Id == Id;

    public override bool Equals(object? other) => other is IProfile profile && profile.GetType() == GetType() && Equals(profile);

    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);

    /// <summary>Without the name of the child, since logs may be sent to the developers.</summary>
    public override string ToString() => $"Profile({Id})";

    void ISerializationCallbacks.BeforeWriting() => data = [.. metadata, .. data.Where(entry => entry is not (null or IProfileMetadata))];

    void ISerializationCallbacks.AfterReading()
    {
        metadata.AddRange(data.OfType<IProfileMetadata>());
        data.RemoveAll(entry => entry is null or IProfileMetadata);
    }
}
