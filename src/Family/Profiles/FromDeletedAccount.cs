namespace Pawnhollow.Family;

/// <summary>
/// Marks a local profile whose named account was deleted. It is not uploaded until a parent signs in to another named account.
/// </summary>
[Stored("FromDeletedAccount")]
public sealed record FromDeletedAccount : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as FromDeletedAccount);
}
