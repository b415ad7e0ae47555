namespace Pawnhollow.Family;

/// <summary>Says which child of the account takes the place of one that lives on this computer alone, as long as that is on its way there.</summary>
[Stored("PlaceInAccount")]
public sealed record MigrationTarget : IProfileMetadata
{
    [Stored("id")] public string Id { get; init; } = "";

    /// <summary>The hash of what the child had when it was given to the account.</summary>
    [Stored("file")] public string File { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as MigrationTarget);
}
