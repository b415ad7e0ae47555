using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The users who find a child again here although it has come with another one since: it was still with them when they left.
/// </summary>
[Stored("AwaitedBy")]
public sealed record PreviousUsers : IProfileMetadata
{
    [Stored("users")] public IReadOnlyList<string> Users { get; init; } = [];

    public bool Equals(PreviousUsers? other) => other is not null && Users.SequenceEqual(other.Users);

    public override int GetHashCode() => Users.Count;

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as PreviousUsers);
}
