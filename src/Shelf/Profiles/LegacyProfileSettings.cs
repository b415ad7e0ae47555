namespace Pawnhollow.Shelf;

/// <summary>What a scene with the children of the first games decides.</summary>
public sealed record LegacyProfileSettings
{
    /// <summary>For how many children there is room.</summary>
    public uint NumberOfProfiles { get; init; } = 4;
}
