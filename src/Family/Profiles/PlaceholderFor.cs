namespace Pawnhollow.Family;

/// <summary>Says who played before a child was made in haste. That one plays on as soon as it is here again.</summary>
[Stored("StandsFor")]
public sealed record PlaceholderFor : IProfileMetadata
{
    [Stored("id")] public string Id { get; init; } = "";

    /// <summary>What the new child was called, in the language of that moment. Older games did not note it.</summary>
    [Stored("nickname")] public string Name { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as PlaceholderFor);
}
