using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Knows the latest and the minimal version of the game, and so whether this one is outdated. Without a connection the last known versions
/// count.
/// </summary>
public sealed class AppVersionManager(IAppDataStorage storage, IAppReleaseService releases, AppInfo app, Log log) : IStartable
{
    private const string Key = "AppVersion";

    private AppVersionState state = new();

    /// <summary>Raised when there is a release that was not known on this device.</summary>
    public event Action<Version>? NewRelease;

    /// <summary>Raised when the latest or the minimal version has changed.</summary>
    public event Action? VersionsChanged;

    /// <summary>Version of this build, never a stored one.</summary>
    public Version CurrentVersion { get; } = Parse(app.Version);

    public Version LatestVersion => Parse(state.LatestVersion);

    public Version MinimalVersion => Parse(state.MinimalVersion);

    public bool AvailableUpdate => CurrentVersion < LatestVersion;

    public bool IsOutdated => CurrentVersion < MinimalVersion;

    /// <summary>Whether this is the first start after an update.</summary>
    public bool NewVersionStartup { get; private set; }

    public void Start()
    {
        state = storage.GetOrCreateSafe<AppVersionState>(Key);
        var current = CurrentVersion.ToString();
        if (state.CurrentVersion == current) return;
        // Don't set the minimal version too: if an older version is installed again, it must still let users log in.
        if (state.CurrentVersion.Length == 0) state.LatestVersion = current;
        else NewVersionStartup = Parse(state.CurrentVersion) < CurrentVersion;
        state.CurrentVersion = current;
        state.ShouldSynchronizeMinimalVersionOnStartup = true;
        storage.Set(Key, state);
    }

    public Task Refresh() => TryFetch(async () =>
    {
        var latest = Parse((await releases.GetLatestRelease()).Version);
        if (latest > LatestVersion)
        {
            state.LatestVersion = latest.ToString();
            NewRelease.Raise(latest);
        }
        if (await FetchMinimalVersion()) state.ShouldSynchronizeMinimalVersionOnStartup = true;
    });

    /// <summary>
    /// Fetches the minimal version once after each update of the game, and once after <see cref="Refresh"/> has found a new one. Without an
    /// answer, the next call tries again.
    /// </summary>
    public Task RefreshMinimalVersion() => !state.ShouldSynchronizeMinimalVersionOnStartup ? Task.CompletedTask : TryFetch(async () =>
    {
        await FetchMinimalVersion();
        state.ShouldSynchronizeMinimalVersionOnStartup = false;
    });

    /// <summary>Parses a version without its suffix: 0.2.0-beta counts as 0.2.0. Returns 0.0 if there is none.</summary>
    private static Version Parse(string? text) => Version.TryParse(text?.Split('-')[0], out var version) ? version : new Version(0, 0);

    /// <summary>Fetches the minimal version. Returns whether it has changed.</summary>
    private async Task<bool> FetchMinimalVersion()
    {
        var before = MinimalVersion;
        state.MinimalVersion = (await releases.GetMinimalRelease()).Version;
        return MinimalVersion != before;
    }

    private async Task TryFetch(Func<Task> fetch)
    {
        var before = (LatestVersion, MinimalVersion);
        try
        {
            await fetch();
        }
        catch (ServiceException exception)
        {
            log.Info($"Fetching the releases failed; the last known versions count: {exception.Message}");
        }
        storage.Set(Key, state);
        if (before != (LatestVersion, MinimalVersion)) VersionsChanged.Raise();
    }
}
