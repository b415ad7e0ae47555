using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Who else has left this computer while the child was still with him. He finds it again, though it has come with another user since.</summary>
[Stored("AwaitedBy")]
public sealed record AwaitedBy : IProfileMetadata
{
    [Stored("users")] public IReadOnlyList<string> Users { get; init; } = [];

    public bool Equals(AwaitedBy? other) => other is not null && Users.SequenceEqual(other.Users);

    public override int GetHashCode() => Users.Count;

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as AwaitedBy);
}
