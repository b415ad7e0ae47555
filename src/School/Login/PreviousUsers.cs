using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Users who get a pupil back when they sign in here, although it now belongs to another user: they had it in their list when they left.
/// </summary>
[Stored("AwaitedBy")]
public sealed record PreviousUsers : IProfileMetadata
{
    [Stored("users")] public IReadOnlyList<string> Users { get; init; } = [];

    public bool Equals(PreviousUsers? other) => other is not null && Users.SequenceEqual(other.Users);

    public override int GetHashCode() => Users.Count;

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as PreviousUsers);
}
