using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>What comes from outside changes how the game looks when it is right, and nothing at all when it is not.</summary>
[TakesLong]
public sealed class RemoteContentTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private const string Experiment = "mobile.family.experiment_welcome";

    public static TheoryData<string> Hostile { get; } = new(ConfigurationAnswers.Hostile);

    private Switches Switches => fixture.Services.Switches;

    public void Dispose() => fixture.Mend();

    [Fact]
    public void TheServicesNameASeasonIconsAndAnExperimentOfWhichOnlyTheLastIsKnownWithoutThem()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        var look = computer.Services.Get<LaunchpadLook>();
        Assert.Equal([new SKColor(0x5f, 0x86, 0xb0), new SKColor(0xf6, 0xd3, 0xc0), new SKColor(0x5b, 0x9c, 0xb4)],
            new[] { look.SkyTop, look.SkyBottom, look.Sea }.OfType<SKColor>());
        Assert.Equal(8, look.Animation!.Length);
        Assert.InRange(computer.Game.Game.Content.Get<Sound>(look.Music!).Length, 15, 25);
        Assert.Equal(["Chess"], NewIcons(computer));
        Assert.Equal("b", GroupOf(computer));
        Assert.Equal("b", computer.Services.Get<ABTestManager>().GetExperimentValue<string>(Experiment).SuccessValueOr(""));

        Switches.Trouble = Trouble.Down;
        computer.Restart();
        computer.WaitForBloom();
        ExpectUsualLook(computer);
        Assert.Equal("b", GroupOf(computer));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The battery may be empty while they are written.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.5)]
    public void FilesThatWereCutOffAreFetchedAgain(double left)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        computer.Restart(() =>
        {
            foreach (var path in Directory.GetFiles(Path.Combine(computer.Game.Folder, "remoteFiles")))
            {
                using var file = File.OpenWrite(path);
                file.SetLength((long)(file.Length * left));
            }
        });
        computer.WaitForBloom();
        Assert.InRange(computer.Game.Game.Content.Get<Sound>(computer.Services.Get<LaunchpadLook>().Music!).Length, 15, 25);
        Assert.Equal(["Chess"], NewIcons(computer));
    }

    /// <summary>It is drawn for so short a time that nobody had tried just then, and lies here since an earlier start.</summary>
    [Fact]
    public void AnAnimationThatHoldsUpTheGameIsTakenOffWithItsFile()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        var file = Path.Combine(computer.Game.Folder, "remoteFiles", "winter-lights.json");
        computer.Restart(() => File.WriteAllText(file, BadAnimation.SlowForAMoment));
        computer.BeginToPlay();
        computer.Game.Load(nameof(Launchpad));
        var look = computer.Services.Get<LaunchpadLook>();
        Assert.Equal(2, look.Animation!.Length);
        using var screen = new MemoryScreen(computer.Game.Game);
        computer.Game.Game.Display.Surface = screen;
        computer.Game.Until(() => look.Animation is null, 10, "a quick sky");
        Assert.NotNull(look.SkyTop);
        Assert.False(File.Exists(file));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The start waits for nobody; what comes later is put on while a child looks at it.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void ASeasonThatComesLateIsPutOnWhileTheIslandsAreSeen(int width, int height)
    {
        (Switches.Trouble, Switches.Only, Switches.Delay) = (Trouble.Slow, "/configuration", TimeSpan.FromSeconds(4));
        using var computer = new FamilyComputer(fixture.Services, shape: new SKSizeI(width, height)) { IsInHurry = true };
        computer.Restart();
        computer.BeginToPlay();
        computer.Game.Load(nameof(Launchpad));
        computer.Game.Wait(1);
        computer.Game.Save($"season-before-{width}");
        computer.Await(() => computer.Services.Get<LaunchpadLook>().SkyTop is not null, "a winter sky");
        computer.Game.Wait(0.6);
        computer.Game.Save($"season-comes-{width}");
        computer.Await(() => computer.Services.Get<LaunchpadLook>() is { Animation: not null, Music: not null }, "snow and music");
        computer.Game.Wait(2);
        computer.Game.Save($"season-winter-{width}");
        Assert.All(computer.Game.Game.Scenes.All<SeasonalVisibility>().Single().Thing.Children, friend => Assert.True(friend.IsAwake));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The network was away, or a part of it. Whoever comes to the islands later finds what was missing.</summary>
    [Fact]
    public void WhatAStartCouldNotFetchIsThereWhenTheIslandsAreSeenLater()
    {
        (Switches.Trouble, Switches.Only) = (Trouble.Down, "/configuration");
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        ExpectUsualLook(computer);
        fixture.Mend();
        computer.Game.Wait(60);
        computer.Game.Load(nameof(Launchpad));
        computer.Await(() => computer.Services.Get<LaunchpadLook>() is { SkyTop: not null, Animation: not null, Music: not null }, "winter");
    }

    [Theory]
    [MemberData(nameof(Hostile))]
    public void WhateverIsAnsweredTheStartEndsInPlayAndAllIsAsAlways(string answer)
    {
        Switches.Configuration = answer;
        using var computer = new FamilyComputer(fixture.Services) { IsInHurry = true };
        // That never ends.
        computer.Calendar.CountsFrames = answer.StartsWith("dripping", StringComparison.Ordinal);
        computer.Restart();
        computer.BeginToPlay();
        computer.Game.Do(() => computer.Game.Game.Preferences.Set("mine", "kept"));
        computer.Game.Game.Preferences.Flush();
        computer.Game.Play(() => computer.Services.Get<RemoteContent>().Load());
        ExpectUsualLook(computer);
        Assert.Empty(computer.Game.Game.Data.Names("remoteFiles"));
        Assert.InRange(ToldOf(computer).Sum(one => one.Key.Length + $"{one.Value}".Length), 0, 5000);
        Assert.Contains("kept", File.ReadAllText(Path.Combine(computer.Game.Folder, "preferences.json")));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>A tester who wants all files anew loses none of them when nobody answers.</summary>
    [Fact]
    public void AFileThatCantBeFetchedAnewStays()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        var (files, name) = (computer.Services.Get<RemoteFileService>(), "icon-chess-winter.png");
        Assert.True(Load(false));
        Switches.Trouble = Trouble.Down;
        Assert.False(Load(true));
        Assert.True(Load(false));

        bool Load(bool skipCache) => computer.Game.Play(() => files.Load(name, name, bytes => bytes.Length, skipCache)).SuccessValueOr(0) > 0;
    }

    [Fact]
    public void ValuesComeInTheirOwnKindAndTestersChangeThemUntilTheGameEnds()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        var remote = computer.Services.Get<SplitToolService>();
        T Ask<T>(string key, T otherwise) => computer.Game.Play(() => remote.Get<T>(key)).SuccessValueOr(otherwise);
        Assert.Equal(("b", -1, -1L), (Ask(Experiment, ""), Ask(Experiment, -1), Ask("unknown", -1L)));
        Assert.Equal("winter-lights", Ask<Season>(SeasonalityManager.Launchpad, new()).ID);
        Assert.Contains("\"ID\": \"winter-lights\"", remote.GetSplitToolString(SeasonalityManager.Launchpad));

        computer.Game.Do(() => remote.SetCustomValue("my.experiment", "3"));
        computer.Game.Play(remote.FetchData);
        Assert.Equal(("3", -1L), (Ask("my.experiment", ""), Ask("my.experiment", -1L)));
        var experiments = computer.Services.Get<ABTestManager>();
        Assert.Equal((3, -1), (experiments.GetExperimentValue<int>("my.experiment").SuccessValueOr(-1), experiments.GetExperimentValue<int>(Experiment).SuccessValueOr(-1)));
        Assert.DoesNotContain("my.experiment", computer.Game.Game.Preferences.Get("AbTestSplitToolResponse.qa"));
    }

    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, true)]
    [InlineData(true, true, false)]
    public void ThingsComeAndGoWithTheSeason(bool isHiddenThen, bool isShownThen, bool isSeenInWinter)
    {
        foreach (var (answer, isSeen) in new[] { (ConfigurationAnswers.Winter, isSeenInWinter), (ConfigurationAnswers.NothingNew, !isShownThen) })
        {
            Switches.Configuration = answer;
            using var computer = new FamilyComputer(fixture.Services);
            computer.WaitForBloom();
            var snowman = new Thing("Snowman");
            var place = new Thing("Place", new SeasonalVisibility
            {
                HideDuring = isHiddenThen ? [SeasonalityManager.Launchpad] : [],
                ShowDuring = isShownThen ? [SeasonalityManager.Launchpad] : [],
                IsDefaultEnabled = !isShownThen,
            });
            place.Add(snowman);
            computer.Game.Add(place);
            computer.Game.Wait(0.2);
            Assert.Equal((answer, isSeen), (answer, snowman.Active));
        }
    }

    private static void ExpectUsualLook(FamilyComputer computer)
    {
        var look = computer.Services.Get<LaunchpadLook>();
        Assert.Equal((null, null, null, null, null, null), (look.Season, look.SkyTop, look.SkyBottom, look.Sea, look.Animation, look.Music));
        Assert.Empty(NewIcons(computer));
    }

    private static IEnumerable<string> NewIcons(FamilyComputer computer)
    {
        var (icons, content) = (computer.Services.Get<TivoroAppsIconsHolder>(), computer.Game.Game.Content);
        return content.All<LaunchpadAppItem>().Where(app => icons[app.AppType] != content.Get<Picture>(app.AppIcon)).Select(app => $"{app.AppType}");
    }

    private static object? GroupOf(FamilyComputer computer) => ToldOf(computer).GetValueOrDefault(Experiment);

    /// <summary>What those who count hear of this family with each event.</summary>
    private static IReadOnlyDictionary<string, object> ToldOf(FamilyComputer computer)
    {
        computer.Game.Do(() => computer.Services.Get<IAnalytics>().LogEvent("Look"));
        return computer.Services.Get<AmplitudeWebUnsentEventStorer>().GetUnsentEvents()[^1].UserState.CustomUserProperties;
    }
}
