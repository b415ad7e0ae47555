using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Users who had a pupil in their list before it was assigned to another user. They get it back when they sign in here again.
/// </summary>
[Stored("AwaitedBy")]
public sealed record PreviousUsers : IProfileMetadata
{
    [Stored("users")] public IReadOnlyList<string> Users { get; init; } = [];

    public bool Equals(PreviousUsers? other) => other is not null && Users.SequenceEqual(other.Users);

    public override int GetHashCode() => Users.Count;

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as PreviousUsers);
}
