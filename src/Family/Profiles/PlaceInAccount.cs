namespace Pawnhollow.Family;

/// <summary>Says as which child of the account one goes on that lives on this computer alone, as long as it is on its way there.</summary>
[Stored("PlaceInAccount")]
public sealed record PlaceInAccount : IProfileMetadata
{
    [Stored("id")] public string Id { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as PlaceInAccount);
}
