using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Settings of the school version, chosen by the publisher.</summary>
public sealed record SchoolSettings
{
    /// <summary>Number of profiles on a device from which no more can be added in the menu. Pupils without a class don't count.</summary>
    public int ProfileCapacity { get; init; } = 60;

    /// <summary>How a teacher imports the pupils of a class.</summary>
    public ProfileImportMode ImportMode { get; init; } = ProfileImportMode.Multiple;

    /// <summary>Path of the class pages on the school's website.</summary>
    public string ImportPath { get; init; } = "classes";

    /// <summary>Scenes for which an analytics event is sent when they are loaded.</summary>
    public IReadOnlyList<string> AnalyticsScenes { get; init; } = SchoolProduct.Scenes;

    /// <summary>Folder of the game in the cloud storage of each pupil; null for the id of the app.</summary>
    public string? CloudFolder { get; init; }

    /// <summary>
    /// Runs before each start of a game, once for every profile on the device, because any of them may still have a play session; null for nothing.
    /// </summary>
    public ICommand? TearDownCommand { get; init; }

    /// <summary>Minimum time in the background, in seconds, after which pupils are synced when the game resumes.</summary>
    public int IntervalThreshold { get; init; } = 120;
}
