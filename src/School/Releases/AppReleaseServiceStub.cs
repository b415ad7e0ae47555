using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Simulates the releases from the settings. Each request for a single release returns the newest one.</summary>
public sealed class AppReleaseServiceStub(AppReleaseServiceSettings settings, AppInfo app, TimeProvider calendar) : IAppReleaseService
{
    private readonly IReadOnlyList<string> versions = settings.StubVersions is { Count: > 0 } known ? known : [app.Version ?? ""];

    public Task<AppReleaseInfo> GetRelease(string version) => Task.FromResult(Make(versions[^1]));

    public Task<ReceivedList<AppReleaseInfo>> GetReleases() => Task.FromResult<ReceivedList<AppReleaseInfo>>([.. versions.Select(Make)]);

    public Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems() => GetReleases();

    private AppReleaseInfo Make(string version) =>
        new() { BundleId = app.BundleId ?? "", Version = version, ReleasedAt = calendar.GetUtcNow(), OperatingSystem = app.PlatformName };
}
