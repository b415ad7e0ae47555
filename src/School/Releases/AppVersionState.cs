using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>What this device last heard of newer releases.</summary>
[Stored("AppVersionState")]
public sealed class AppVersionState
{
    [Stored("currentVersion")] public string CurrentVersion { get; set; } = "";

    [Stored("latestVersion")] public string LatestVersion { get; set; } = "";

    [Stored("minimalVersion")] public string MinimalVersion { get; set; } = "";

    /// <summary>Whether the service has still to be asked which version is the oldest that may be played.</summary>
    [Stored("shouldSynchronizeMinimalVersionOnStartup")] public bool ShouldSynchronizeMinimalVersionOnStartup { get; set; } = true;
}
