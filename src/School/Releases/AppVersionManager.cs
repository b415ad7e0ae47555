using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Knows whether there is a newer game, and whether this one is too old for the services of the school. Without a connection it goes by
/// what it last heard.
/// </summary>
public sealed class AppVersionManager(IFullDataStorage storage, IAppReleaseService releases, AppInfo app, Log log) : IStartable
{
    private const string Key = "AppVersion";

    private AppVersionState state = new();

    /// <summary>There is a release that was not known here before.</summary>
    public event Action<Version>? NewRelease;

    /// <summary>Always that of the build, whatever was installed before.</summary>
    public Version CurrentVersion { get; } = Read(app.Version);

    public Version LatestVersion => Read(state.LatestVersion);

    public Version MinimalVersion => Read(state.MinimalVersion);

    public bool AvailableUpdate => CurrentVersion < LatestVersion;

    public bool IsOutdated => CurrentVersion < MinimalVersion;

    /// <summary>Whether this is the first start of a newer game than the one before.</summary>
    public bool NewVersionStartup { get; private set; }

    public void Start()
    {
        state = storage.GetOrCreateSafe<AppVersionState>(Key);
        var own = CurrentVersion.ToString();
        if (state.CurrentVersion == own) return;
        if (state.CurrentVersion.Length == 0) (state.LatestVersion, state.MinimalVersion) = (own, own);
        else NewVersionStartup = Read(state.CurrentVersion) < CurrentVersion;
        state.CurrentVersion = own;
        state.ShouldSynchronizeMinimalVersionOnStartup = true;
        storage.Set(Key, state);
    }

    public Task Refresh() => Ask(async () =>
    {
        var latest = Read((await releases.GetLatestRelease()).Version);
        if (latest > LatestVersion)
        {
            state.LatestVersion = latest.ToString();
            NewRelease.Raise(latest);
        }
        if (await FetchMinimalVersion()) state.ShouldSynchronizeMinimalVersionOnStartup = true;
    });

    /// <summary>Asks once for each version of the game, and again until the service has told.</summary>
    public Task RefreshMinimalVersion() => !state.ShouldSynchronizeMinimalVersionOnStartup ? Task.CompletedTask : Ask(async () =>
    {
        await FetchMinimalVersion();
        state.ShouldSynchronizeMinimalVersionOnStartup = false;
    });

    /// <summary>A build for those who try it, such as 0.2.0-beta, counts as what it will be.</summary>
    private static Version Read(string? text) => Version.TryParse(text?.Split('-')[0], out var version) ? version : new Version(0, 0);

    /// <summary>Whether it is another one than before.</summary>
    private async Task<bool> FetchMinimalVersion()
    {
        var before = MinimalVersion;
        state.MinimalVersion = (await releases.GetMinimalRelease()).Version;
        return MinimalVersion != before;
    }

    private async Task Ask(Func<Task> question)
    {
        try
        {
            await question();
        }
        catch (ServiceException exception)
        {
            log.Info($"Nobody tells which releases there are: {exception.Message}");
        }
        storage.Set(Key, state);
    }
}
