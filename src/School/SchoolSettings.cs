namespace Pawnhollow.School;

/// <summary>What the maker has decided about a game for schools.</summary>
public sealed record SchoolSettings
{
    /// <summary>How many children a computer has room for.</summary>
    public int ProfileCapacity { get; init; } = 20;

    /// <summary>How a teacher brings in a class.</summary>
    public ProfileImportMode ImportMode { get; init; } = ProfileImportMode.Single;

    /// <summary>Under which name the website of the school has its classes.</summary>
    public string ImportPath { get; init; } = "classes";

    /// <summary>The scenes of which those who make the game hear that a user has come there.</summary>
    public IReadOnlyList<string> AnalyticsScenes { get; init; } = [];

    /// <summary>After so many seconds away from the game the school is asked again about its pupils.</summary>
    public int IntervalThreshold { get; init; } = 120;
}
