namespace Pawnhollow.Family;

/// <summary>What the family knows of a child beside its name, the same in all of its games. A copy of it lies beside the child's progress.</summary>
[Stored("TivoroProfileMetadata")]
public sealed record ProfileMetadata : IProfileCloudMetadata
{
    /// <summary>The name of its face; empty until it has one.</summary>
    [Stored("emoteId")] public string EmoteId { get; set; } = "";

    /// <summary>Year, month from 0 and day; empty when it is not known.</summary>
    [Stored("birthday")] public IReadOnlyList<int> Birthday { get; set; } = [];

    public bool Equals(ProfileMetadata? other) =>
        other is not null && EmoteId == other.EmoteId && Birthday.SequenceEqual(other.Birthday);

    public override int GetHashCode() => EmoteId.GetHashCode(StringComparison.Ordinal);

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileMetadata);
}
