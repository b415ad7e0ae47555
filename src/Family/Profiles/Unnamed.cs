namespace Pawnhollow.Family;

/// <summary>Marks a profile that had the default name when it was added to the list of this computer.</summary>
[Stored("Unnamed")]
public sealed record Unnamed : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as Unnamed);
}
