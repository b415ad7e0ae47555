namespace Pawnhollow.Family;

/// <summary>Avatar and birthday of a profile, which all games of the family share. A copy is stored beside the progress.</summary>
[Stored("TivoroProfileMetadata")]
public sealed record ProfileMetadata : IProfileCloudMetadata
{
    /// <summary>Name of the avatar; empty until there is one.</summary>
    [Stored("emoteId")] public string EmoteId { get; set; } = "";

    /// <summary>Year, month counted from 0, and day; empty if unknown.</summary>
    [Stored("birthday")] public IReadOnlyList<int> Birthday { get; set; } = [];

    public bool Equals(ProfileMetadata? other) =>
        other is not null && EmoteId == other.EmoteId && Birthday.SequenceEqual(other.Birthday);

    public override int GetHashCode() => EmoteId.GetHashCode(StringComparison.Ordinal);

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileMetadata);
}
