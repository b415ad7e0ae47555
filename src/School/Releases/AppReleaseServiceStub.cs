using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Makes up releases by the settings. Whichever is asked for, it tells of the newest.</summary>
public sealed class AppReleaseServiceStub(AppReleaseServiceSettings settings, AppInfo app, TimeProvider calendar) : IAppReleaseService
{
    private readonly IReadOnlyList<string> versions = settings.StubVersions is { Count: > 0 } known ? known : [app.Version ?? ""];

    public Task<AppReleaseInfo> GetRelease(string version) => Task.FromResult(Make(versions[^1]));

    public Task<ReceivedList<AppReleaseInfo>> GetReleases() => Task.FromResult<ReceivedList<AppReleaseInfo>>([.. versions.Select(Make)]);

    public Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems() => GetReleases();

    private AppReleaseInfo Make(string version) =>
        new() { BundleId = app.BundleId ?? "", Version = version, ReleasedAt = calendar.GetUtcNow(), OperatingSystem = app.PlatformName };
}
