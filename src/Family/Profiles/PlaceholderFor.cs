namespace Pawnhollow.Family;

/// <summary>
/// Marks a placeholder profile of <see cref="DefaultProfiles"/>, and stores the id of the profile that played before it. That one is
/// selected again as soon as it is available, unless the placeholder was played, chosen or renamed.
/// </summary>
[Stored("StandsFor")]
public sealed record PlaceholderFor : IProfileMetadata
{
    [Stored("id")] public string Id { get; init; } = "";

    /// <summary>
    /// Anonymous account that was asked for the first profile, but has not answered in time, or the account into which that was merged. Empty
    /// if there is none.
    /// </summary>
    [Stored("askedAccount")] public string RequestedFrom { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as PlaceholderFor);
}
