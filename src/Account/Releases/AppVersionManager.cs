using Pawnhollow.Core;

namespace Pawnhollow.Account;

/// <summary>
/// Knows whether there is a newer game, and whether this one is too old for the services of the school. Without a connection it goes by
/// what it last heard.
/// </summary>
public sealed class AppVersionManager(IFullDataStorage storage, AppReleaseService releases, AppInfo app, Log log) : IStarted
{
    private const string Key = "AppVersion";

    private AppVersionState state = new();

    /// <summary>There is a release of which nobody here has heard before.</summary>
    public event Action<Version>? NewRelease;

    /// <summary>Always that of the build, whatever was installed before.</summary>
    public Version CurrentVersion { get; } = Read(app.Version);

    public Version LatestVersion => Read(state.LatestVersion);

    public Version MinimalVersion => Read(state.MinimalVersion);

    public bool AvailableUpdate => CurrentVersion < LatestVersion;

    public bool IsOutdated => CurrentVersion < MinimalVersion;

    public void Started()
    {
        state = storage.GetOrCreateSafe<AppVersionState>(Key);
        if (state.CurrentVersion == CurrentVersion.ToString()) return;
        state.CurrentVersion = CurrentVersion.ToString();
        state.ShouldSynchronizeMinimalVersionOnStartup = true;
    }

    public Task Refresh() => Try(async () =>
    {
        if (await releases.GetLatestRelease() is { } latest && latest > LatestVersion)
        {
            state.LatestVersion = latest.ToString();
            NewRelease.Raise(latest);
        }
        if (await releases.GetMinimalRelease() is { } minimal && minimal != MinimalVersion)
        {
            state.MinimalVersion = minimal.ToString();
            state.ShouldSynchronizeMinimalVersionOnStartup = true;
        }
        storage.Set(Key, state);
    });

    public Task RefreshMinimalVersion() => !state.ShouldSynchronizeMinimalVersionOnStartup ? Task.CompletedTask : Try(async () =>
    {
        if (await releases.GetMinimalRelease() is { } minimal) state.MinimalVersion = minimal.ToString();
        state.ShouldSynchronizeMinimalVersionOnStartup = false;
        storage.Set(Key, state);
    });

    private static Version Read(string? text) => Version.TryParse(text, out var version) ? version : new Version(0, 0);

    private async Task Try(Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (WebRequestException exception)
        {
            log.Info($"Nobody tells which releases there are: {exception.Message}");
        }
    }
}
