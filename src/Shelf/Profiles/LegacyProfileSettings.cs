namespace Pawnhollow.Shelf;

/// <summary>Settings for the legacy profiles of a scene.</summary>
public sealed record LegacyProfileSettings
{
    /// <summary>Maximum number of profiles.</summary>
    public uint NumberOfProfiles { get; init; } = 4;
}
