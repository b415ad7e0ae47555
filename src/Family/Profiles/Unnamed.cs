namespace Pawnhollow.Family;

/// <summary>
/// Marks a profile that had the default name when it was added to the list of this computer, until a parent names it here, or its name arrives before a
/// child plays. A game that begins without the name may be that of a sibling.
/// </summary>
[Stored("Unnamed")]
public sealed record Unnamed : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as Unnamed);
}
