using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>Published releases, and how an old installation reacts to them. The installed version is 0.1.0.</summary>
public sealed class ReleaseTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly TestGame game = new(game => new CoreInstaller().Install(game.Services));
    private readonly MemoryDataStorage storage;
    private readonly IAppReleaseService releases;

    public ReleaseTests()
    {
        storage = new MemoryDataStorage(game.Game.Log);
        releases = new AppReleaseService(new ServiceAddresses { Releases = server.Address + "releases" }, App, game.Game.Services.Get<WebRequests>());
    }

    private AppInfo App => game.Game.Services.Get<AppInfo>();

    [Fact]
    public void Minimum_version_is_requested_until_it_is_known()
    {
        var versions = Start();
        server.Answer = _ => (404, "");
        game.RunToEnd(versions.RefreshMinimalVersion);
        Assert.False(versions.IsOutdated);
        server.Answer = _ => (200, """{"version":"0.1.1"}""");
        game.RunToEnd(versions.RefreshMinimalVersion);
        Assert.True(versions.IsOutdated);
        game.RunToEnd(versions.RefreshMinimalVersion);
        game.RunToEnd(Start().RefreshMinimalVersion);
        Assert.Equal(2, server.Requests.Count);
        Assert.True(Start().IsOutdated);
    }

    /// <summary>No server has named a minimal version. A school has taken an update back, or uses two versions with the same data.</summary>
    [Fact]
    public void Older_version_is_not_outdated_after_newer_one_has_run()
    {
        File.WriteAllText(Path.Combine(game.Folder, "BuildEnv.json"), """{"BUILD_VERSION":"0.2.0"}""");
        using var newer = new Game(new GameSettings { DataFolder = Path.Combine(game.Folder, "newer"), AssetsFolder = game.Folder });
        new AppVersionManager(storage, releases, new AppInfo(new BuildEnv(newer), newer), newer.Log).Start();
        Assert.False(Start().IsOutdated);
    }

    /// <summary>Every login waits for this answer.</summary>
    [Fact]
    public void Invalid_release_address_does_not_block_login()
    {
        var nowhere = new AppReleaseService(new ServiceAddresses { Releases = "releases.school" }, App, game.Game.Services.Get<WebRequests>());
        var versions = new AppVersionManager(storage, nowhere, App, game.Game.Log);
        versions.Start();
        game.RunToEnd(versions.RefreshMinimalVersion);
        Assert.False(versions.IsOutdated);
    }

    [Fact]
    public void New_release_is_reported_once()
    {
        var reported = new List<string>();
        foreach (var latest in new[] { "0.1.0", "0.2.0", "0.2.0", "nonsense", "0.3" })
        {
            server.Answer = _ => (200, $$"""{"version":"{{latest}}"}""");
            var versions = Start();
            versions.NewRelease += version => reported.Add($"{version}");
            game.RunToEnd(versions.Refresh);
        }
        Assert.Equal(["0.2.0", "0.3"], reported);
    }

    [Fact]
    public void AppReleaseService_returns_releases_with_dates()
    {
        server.Answer = _ => (200, """[{"version":"0.1.0","released_at":"2026-01-02T12:00:00.0000000Z"},{"version":"0.2.0"}]""");
        Assert.Equal(["0.1.0", "0.2.0"], game.RunToEnd(() => releases.GetReleases()).Select(release => release.Version));
        Assert.Equal(2, game.RunToEnd(() => releases.GetReleasesOfAllSystems())[0].ReleasedAt.Day);
        game.RunToEnd(() => releases.GetReleases("ios", "other.game"));
        Assert.Equal([$"/releases/{App.BundleId}/{App.PlatformName}.json", $"/releases/{App.BundleId}.json", "/releases/other.game/ios.json"], server.Requests.Select(request => request.Path));
    }

    /// <summary>Previews what a school sees when a future version is released.</summary>
    [Fact]
    public void AppReleaseServiceStub_simulates_future_release()
    {
        IAppReleaseService simulated = new AppReleaseServiceStub(new() { Stub = true, StubVersions = ["0.1.0", "9.0.0"] }, App, game.TestTimeProvider);
        var versions = new AppVersionManager(storage, simulated, App, game.Game.Log);
        versions.Start();
        game.RunToEnd(versions.Refresh);
        Assert.True(versions.IsOutdated);
        simulated = new AppReleaseServiceStub(new(), App, game.TestTimeProvider);
        Assert.Equal([App.Version], game.RunToEnd(() => simulated.GetReleases()).Select(release => release.Version));
    }

    [Theory]
    [InlineData(404, "", typeof(NoReleaseException))]
    [InlineData(200, "<html>", typeof(NoReleaseException))]
    [InlineData(200, """{"released_at":"soon"}""", typeof(NoReleaseException))]
    [InlineData(200, """{"message":"We are back at noon"}""", typeof(NoReleaseException))]
    [InlineData(500, "", typeof(WebRequestException))]
    public void AppReleaseService_tells_missing_release_from_server_error(int status, string body, Type expected)
    {
        server.Answer = _ => (status, body);
        Assert.IsType(expected, Record.Exception(() => game.RunToEnd(releases.GetLatestRelease)));
    }

    public void Dispose()
    {
        game.Dispose();
        server.Dispose();
    }

    /// <summary>Creates the manager as the next start of the game does, with the version data that was stored before.</summary>
    private AppVersionManager Start()
    {
        var versions = new AppVersionManager(storage, releases, App, game.Game.Log);
        versions.Start();
        return versions;
    }
}
