namespace Pawnhollow.School;

/// <summary>Stored state of <see cref="AppVersionManager"/>: the last known versions.</summary>
[Stored("AppVersionState")]
public sealed class AppVersionState
{
    [Stored("currentVersion")] public string CurrentVersion { get; set; } = "";

    [Stored("latestVersion")] public string LatestVersion { get; set; } = "";

    [Stored("minimalVersion")] public string MinimalVersion { get; set; } = "";

    /// <summary>Whether the minimal version must still be fetched.</summary>
    [Stored("shouldSynchronizeMinimalVersionOnStartup")] public bool ShouldSynchronizeMinimalVersionOnStartup { get; set; } = true;
}
