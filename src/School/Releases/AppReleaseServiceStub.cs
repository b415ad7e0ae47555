/*
 * Answers release requests from a list of versions that is fixed at construction, without any
 * network access. Make builds each entry anew and fills in the running app's bundle id and
 * platform where the caller gives none.
 */
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Simulates the releases from the settings. Each request for a single release returns the newest one.</summary>
public sealed class AppReleaseServiceStub(AppReleaseServiceSettings settings, AppInfo app, TimeProvider calendar) : IAppReleaseService
{
    /// <summary>
    /// Never empty, so taking the last entry in GetRelease can't fail; an app without a version
    /// gives one entry with empty text.
    /// </summary>
    private readonly IReadOnlyList<string> versions = settings.StubVersions is { Count: > 0 } known ? known : [app.Version ?? ""];

    public Task<AppReleaseInfo> GetRelease(string version, string? platform = null, string? bundleId = null) =>
        Task.FromResult(Make(versions[^1], platform, bundleId));

    public Task<ReceivedList<AppReleaseInfo>> GetReleases(string? platform = null, string? bundleId = null) =>
        Task.FromResult<ReceivedList<AppReleaseInfo>>([.. versions.Select(version => Make(version, platform, bundleId))]);

    /// <summary>
    /// Passes no platform, so the entries name only the app's own system.
    /// </summary>
    public Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems(string? bundleId = null) => GetReleases(bundleId: bundleId);

    /// <summary>
    /// The release time is the moment of the call, so it differs between requests.
    /// </summary>
    private AppReleaseInfo Make(string version, string? platform, string? bundleId) => new()
    {
        BundleId = bundleId ?? app.BundleId ?? "",
        Version = version,
        ReleasedAt = calendar.GetUtcNow(),
        OperatingSystem = platform ?? app.PlatformName,
    };
}
