using System.Numerics;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Valid remote content changes how the game looks. Invalid content changes nothing.</summary>
[SlowTest]
public sealed class RemoteContentTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>Radius of the moon in its drawing, without its glow.</summary>
    private const float MoonRadius = 42;

    private const string Experiment = "mobile.family.experiment_welcome";

    public static TheoryData<string> Hostile { get; } = new(ConfigurationAnswers.Hostile);

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    [Fact]
    public void Offline_start_keeps_experiment_group_but_not_season()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        var look = device.Services.Get<LaunchpadLook>();
        Assert.Equal([new SKColor(0x5f, 0x86, 0xb0), new SKColor(0xf6, 0xd3, 0xc0), new SKColor(0x5b, 0x9c, 0xb4)],
            new[] { look.SkyTop, look.SkyBottom, look.Sea }.OfType<SKColor>());
        Assert.Equal(8, look.Animation!.Length);
        Assert.InRange(device.Game.Game.Content.Get<Sound>(look.Music!).Length, 15, 25);
        Assert.Equal(["Chess"], NewIcons(device));
        Assert.Equal("b", GroupOf(device));
        Assert.Equal("b", device.Services.Get<ABTestManager>().GetExperimentValue<string>(Experiment).SuccessValueOr(""));

        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Restart();
        device.WaitUntilLoaded();
        ExpectUsualLook(device);
        Assert.Equal("b", GroupOf(device));
        device.Game.ExpectNoFailures();
    }

    /// <summary>Simulates a power failure while the files are written.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.5)]
    public void Truncated_remote_files_are_downloaded_again(double left)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        device.Restart(() =>
        {
            foreach (var path in Directory.GetFiles(Path.Combine(device.Game.Folder, "remoteFiles")))
            {
                using var file = File.OpenWrite(path);
                file.SetLength((long)(file.Length * left));
            }
        });
        device.WaitUntilLoaded();
        Assert.InRange(device.Game.Game.Content.Get<Sound>(device.Services.Get<LaunchpadLook>().Music!).Length, 15, 25);
        Assert.Equal(["Chess"], NewIcons(device));
    }

    /// <summary>The start does not wait for remote content. What arrives later is applied while the screen is visible.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Late_season_is_applied_while_islands_are_visible(int width, int height)
    {
        (FaultInjection.FaultMode, FaultInjection.PathFilter, FaultInjection.Delay) = (FaultMode.Slow, "/configuration", TimeSpan.FromSeconds(4));
        using var device = new FamilyTestDevice(fixture.Services, shape: new SKSizeI(width, height)) { HasPlayerTimeouts = true };
        device.Restart();
        device.BeginToPlay();
        device.Game.Load(nameof(Launchpad));
        device.Game.Wait(1);
        device.Game.SavePicture($"season-before-{width}");
        device.WaitUntil(() => device.Services.Get<LaunchpadLook>().SkyTop is not null, "a winter sky");
        device.Game.Wait(0.6);
        device.Game.SavePicture($"season-comes-{width}");
        device.WaitUntil(() => device.Services.Get<LaunchpadLook>() is { Animation: not null, Music: not null }, "snow and music");
        device.Game.Wait(2);
        device.Game.SavePicture($"season-winter-{width}");
        Assert.All(device.Game.Game.Scenes.All<SeasonalVisibility>().Single().GameObject.Children, friend => Assert.True(friend.IsActiveInTree));
        var sea = device.Game.Game.Scenes.All<Seascape>().Single();
        var unit = sea.Canvas!.PixelsPerUnit;
        var moon = sea.ScreenPosition + new Vector2(sea.Sun.Across * sea.Width - sea.Width / 2, sea.Sun.Down - sea.Lift - sea.Height / 2) * unit;
        Assert.InRange(FindGarlandEnd(moon.X - MoonRadius * unit, moon.X + MoonRadius * unit), 1, moon.Y - MoonRadius * unit);
        device.Game.ExpectNoFailures();

        // Returns the lowest pixel of the garland between two columns. The snow has no colour.
        float FindGarlandEnd(float left, float right)
        {
            var animation = device.Services.Get<LaunchpadLook>().Animation!;
            using var bitmap = new SKBitmap(width, height);
            using var canvas = new SKCanvas(bitmap);
            animation.Draw(canvas, SKRect.Create(width, height).AspectFill(animation.Size), 0);
            return Enumerable.Range(0, height).Last(y => Enumerable.Range((int)left, (int)(right - left)).Any(x =>
            {
                var colour = bitmap.GetPixel(x, y);
                colour.ToHsv(out _, out var saturation, out _);
                return colour.Alpha > 100 && saturation > 20;
            }));
        }
    }

    /// <summary>Content that could not be downloaded at the start is requested again when the islands are shown.</summary>
    [Fact]
    public void Season_is_loaded_later_after_offline_start()
    {
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "/configuration");
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        ExpectUsualLook(device);
        fixture.ResetFaults();
        device.Game.Wait(60);
        device.Game.Load(nameof(Launchpad));
        device.WaitUntil(() => device.Services.Get<LaunchpadLook>() is { SkyTop: not null, Animation: not null, Music: not null }, "winter");
    }

    [Theory]
    [MemberData(nameof(Hostile))]
    public void Invalid_configuration_changes_nothing(string answer)
    {
        FaultInjection.Configuration = answer;
        using var device = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        // This response never ends, so the timeout must pass in game time.
        device.TestTimeProvider.FollowsGameTime = answer.StartsWith("dripping", StringComparison.Ordinal);
        device.Restart();
        device.BeginToPlay();
        device.Game.RunOnMainThread(() => device.Game.Game.Preferences.Set("mine", "kept"));
        device.Game.Game.Data.Flush();
        device.Game.RunToEnd(() => device.Services.Get<RemoteContent>().Load());
        ExpectUsualLook(device);
        Assert.Empty(device.Game.Game.Data.Names("remoteFiles"));
        Assert.InRange(UserPropertiesOf(device).Sum(one => one.Key.Length + $"{one.Value}".Length), 0, 5000);
        Assert.Contains("kept", File.ReadAllText(Path.Combine(device.Game.Folder, "preferences.json")));
        device.Game.ExpectNoFailures();
    }

    /// <summary>If a tester reloads all files without a connection, the cached ones stay.</summary>
    [Fact]
    public void Cached_file_survives_failed_reload()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        var (files, name) = (device.Services.Get<RemoteFileService>(), "icon-chess-winter.png");
        Assert.True(Load(false));
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        Assert.False(Load(true));
        Assert.True(Load(false));

        bool Load(bool skipCache) => device.Game.RunToEnd(() => files.Load(name, name, bytes => bytes.Length, skipCache)).SuccessValueOr(0) > 0;
    }

    [Fact]
    public void SplitToolService_returns_typed_values_and_test_overrides()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        var remote = device.Services.Get<SplitToolService>();
        T Ask<T>(string key, T fallback) => device.Game.RunToEnd(() => remote.Get<T>(key)).SuccessValueOr(fallback);
        Assert.Equal(("b", -1, -1L), (Ask(Experiment, ""), Ask(Experiment, -1), Ask("unknown", -1L)));
        Assert.Equal("winter-lights", Ask<Season>(SeasonalityManager.Launchpad, new()).ID);
        Assert.Contains("\"ID\": \"winter-lights\"", remote.GetSplitToolString(SeasonalityManager.Launchpad));

        device.Game.RunOnMainThread(() => remote.SetCustomValue("my.experiment", "3"));
        device.Game.RunToEnd(remote.FetchData);
        Assert.Equal(("3", -1L), (Ask("my.experiment", ""), Ask("my.experiment", -1L)));
        var experiments = device.Services.Get<ABTestManager>();
        Assert.Equal((3, -1), (experiments.GetExperimentValue<int>("my.experiment").SuccessValueOr(-1), experiments.GetExperimentValue<int>(Experiment)
            .SuccessValueOr(-1)));
        Assert.DoesNotContain("my.experiment", device.Game.Game.Preferences.Get("AbTestSplitToolResponse.qa"));
    }

    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, true)]
    [InlineData(true, true, false)]
    public void SeasonalVisibility_shows_or_hides_object_in_season(bool isHiddenThen, bool isShownThen, bool isSeenInWinter)
    {
        foreach (var (answer, isSeen) in new[] { (ConfigurationAnswers.Winter, isSeenInWinter), (ConfigurationAnswers.NothingNew, !isShownThen) })
        {
            FaultInjection.Configuration = answer;
            using var device = new FamilyTestDevice(fixture.Services);
            device.WaitUntilLoaded();
            var snowman = new GameObject("Snowman");
            var place = new GameObject("Place", new SeasonalVisibility
            {
                HideDuring = isHiddenThen ? [SeasonalityManager.Launchpad] : [],
                ShowDuring = isShownThen ? [SeasonalityManager.Launchpad] : [],
                IsDefaultEnabled = !isShownThen,
            });
            place.Add(snowman);
            device.Game.Add(place);
            device.Game.Wait(0.2);
            Assert.Equal((answer, isSeen), (answer, snowman.Active));
        }
    }

    private static void ExpectUsualLook(FamilyTestDevice device)
    {
        var look = device.Services.Get<LaunchpadLook>();
        Assert.Equal((null, null, null, null, null, null), (look.Season, look.SkyTop, look.SkyBottom, look.Sea, look.Animation, look.Music));
        Assert.Empty(NewIcons(device));
    }

    private static IEnumerable<string> NewIcons(FamilyTestDevice device)
    {
        var (icons, content) = (device.Services.Get<TivoroAppsIconsHolder>(), device.Game.Game.Content);
        return content.All<LaunchpadAppItem>().Where(app => icons[app.AppType] != content.Get<Picture>(app.AppIcon)).Select(app => $"{app.AppType}");
    }

    private static object? GroupOf(FamilyTestDevice device) => UserPropertiesOf(device).GetValueOrDefault(Experiment);

    /// <summary>User properties that analytics sends with each event.</summary>
    private static IReadOnlyDictionary<string, object> UserPropertiesOf(FamilyTestDevice device)
    {
        device.Game.RunOnMainThread(() => device.Services.Get<IAnalytics>().LogEvent("Look"));
        return device.Services.Get<AmplitudeWebUnsentEventStorer>().GetUnsentEvents()[^1].UserState.CustomUserProperties;
    }
}
