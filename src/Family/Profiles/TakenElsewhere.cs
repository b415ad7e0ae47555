namespace Pawnhollow.Family;

/// <summary>
/// Marks a free profile that another device has named or begun to play since. A sibling may sit here, so the family chooses who plays before the
/// next game.
/// </summary>
[Stored("TakenElsewhere")]
public sealed record TakenElsewhere : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as TakenElsewhere);
}
