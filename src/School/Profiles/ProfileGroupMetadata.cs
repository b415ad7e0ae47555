using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>The classes of a pupil. They are not synced between devices: each one fetches them from the school.</summary>
[Stored("ProfileGroupMetadata")]
public sealed record ProfileGroupMetadata : IProfileMetadata
{
    [Stored("groups")] public IReadOnlyList<GroupInfo> Groups { get; init; } = [];

    public bool Equals(ProfileGroupMetadata? other) => other is not null && Groups.SequenceEqual(other.Groups);

    public override int GetHashCode() => Groups.Count;

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileGroupMetadata);
}
