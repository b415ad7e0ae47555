namespace Pawnhollow.Family;

/// <summary>Marks a local profile that is being moved into an account, with the new profile that takes its place there.</summary>
[Stored("PlaceInAccount")]
public sealed record MigrationTarget : IProfileMetadata
{
    [Stored("id")] public string Id { get; init; } = "";

    /// <summary>Hash of the save that was uploaded.</summary>
    [Stored("file")] public string File { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as MigrationTarget);
}
