using System.Diagnostics;
using System.Numerics;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A child finds its way over the islands into the game, and a family looks at the other games of the maker.</summary>
public sealed class LaunchpadTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    public static TheoryData<int, int> Windows { get; } = new() { { 1280, 720 }, { 960, 720 }, { 720, 1280 } };

    [Theory]
    [MemberData(nameof(Windows))]
    public void TwoTouchesLeadAChildFromTheIslandsIntoTheGame(int width, int height)
    {
        using var computer = WithChildren("Mia", "Jonas", "Ada", width, height);
        computer.Game.Wait(1);
        computer.Game.Save($"launchpad-1-islands-{width}");
        computer.Tap($"child {IdOf(computer, "Jonas")}");
        computer.Game.Wait(0.2);
        computer.Game.Save($"launchpad-1-flight-{width}");
        computer.WaitForScene(nameof(Launchpad));
        computer.Game.Save($"launchpad-2-arrival-{width}");
        computer.Game.Wait(2);
        computer.Game.Save($"launchpad-2-{width}");
        computer.Tap("play");
        computer.WaitForScene("OpeningFilm");
        Assert.Equal("Jonas", computer.Services.Get<CurrentProfile>().Profile.Nickname);
        computer.Game.ExpectNoFailures();
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void AChildAloneIsNeverAsked(int width, int height)
    {
        using var computer = new FamilyComputer(shape: new SKSizeI(width, height));
        computer.BeginToPlay();
        // In its first starts it does not even have to touch anything.
        computer.Game.Do(() => _ = computer.Services.Get<FamilyNavigator>().GoToIslands());
        computer.WaitForScene("BeachChapter");
        Start(computer, new LaunchSettings().StartsBeforeShowingAppsHub);
        computer.Restart();
        computer.WaitForScene(nameof(IslandsOverview));
        computer.Game.Wait(1);
        computer.Game.Save($"launchpad-1-alone-{width}");
        computer.Tap("play");
        computer.WaitForScene(nameof(Launchpad));
        computer.Tap("play");
        computer.WaitForScene("BeachChapter");
        computer.Game.ExpectNoFailures();
    }

    [Fact]
    public void WhoeverCanNotLandComesBackToTheIslands()
    {
        using var computer = new FamilyComputer();
        computer.BeginToPlay();
        computer.Game.Do(() => _ = computer.Services.Get<FamilyNavigator>().GoToIslands());
        computer.WaitForScene(nameof(IslandsOverview));
        var gate = new Gate();
        computer.Game.Do(() => computer.Services.Bind(gate).As<Scenes.ISceneGate>());
        computer.Await(() => gate.IsOpen, "the gate");
        computer.Tap("play");
        computer.WaitForScene(nameof(Launchpad));
    }

    /// <summary>A slow server may tell of the children when the islands are there already.</summary>
    [Fact]
    public void TheIslandsFollowTheListOfChildren()
    {
        using var computer = WithChildren("Mia", "Jonas", "Ada", 1280, 720);
        computer.Game.Do(() =>
        {
            computer.Children.Remove(computer.Children.Get("two")!);
            computer.Children.Add(new Profile("four", "Emil", new ProfileMetadata { EmoteId = "robot" }));
        });
        computer.Tap("child four");
        computer.WaitForScene(nameof(Launchpad));
        Assert.Equal("four", computer.Children.Current!.Id);
        computer.Game.ExpectNoFailures();
    }

    [Fact]
    public void AChildThatIsChosenPlaysThoughTheListChangesMeanwhile()
    {
        using var computer = WithChildren("Mia", "Jonas", "Ada", 1280, 720);
        computer.Game.Load(nameof(WhoPlays));
        computer.WaitFor("child two");
        computer.Game.Wait(0.7);
        computer.Game.Tap("child two");
        computer.Game.Do(() => computer.Children.Add(new Profile("four", "Emil", new ProfileMetadata { EmoteId = "robot" })));
        computer.WaitForScene("OpeningFilm");
        Assert.Equal("two", computer.Children.Current!.Id);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(10)]
    public void ManyChildrenFindTheirFaces(int count)
    {
        using var computer = new FamilyComputer();
        computer.BeginToPlay();
        computer.Game.Do(() =>
        {
            for (var i = 1; i < count; i++)
                computer.Children.Add(new Profile($"child-{i}", i == 2 ? "Maximilian-Alexander" : $"Kim {i}", new ProfileMetadata { EmoteId = Faces.Names[i] }));
        });
        computer.Restart();
        computer.WaitForScene(nameof(IslandsOverview));
        computer.Game.Wait(1);
        computer.Game.Drag(new Vector2(1000, 600), new Vector2(300, 600));
        computer.Game.Wait(1);
        computer.Game.Save($"launchpad-1-many-{count}");
        computer.Tap($"child child-{count - 1}");
        computer.WaitForScene(nameof(Launchpad));
        Assert.Equal($"child-{count - 1}", computer.Children.Current!.Id);
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void AParentReadsOfEachGameAndFindsAllOfThem(int width, int height)
    {
        using var computer = new FamilyComputer(fixture.Services, shape: new SKSizeI(width, height));
        computer.PlayADay();
        // A family that has just come gets to know this game first.
        Assert.Null(computer.Game.Game.Input.Find("other games"));
        Start(computer, new LaunchSettings().StartsBeforeShowingAppsHub + 1);
        computer.Game.Load("Title");
        computer.Game.Wait(1);
        computer.Game.Save($"launchpad-title-{width}");
        computer.Tap("other games");
        computer.WaitForScene(nameof(Launchpad));
        // It is winter, which one sees and hears.
        var music = computer.Services.Get<LaunchpadLook>().Music!;
        computer.Await(() => computer.Game.Played.Any(one => one.Sound.Name == music && one is { HasEnded: false, Volume: > 0.2f }), "music of winter");
        computer.Tap("learn more");
        computer.Await(() => PicturesOf(computer) == 3, "three pictures");
        Save("3-ours");
        computer.Tap("film");
        computer.Game.Wait(2);
        computer.Tap("skip");
        computer.Tap("close");
        Assert.Empty(computer.Services.Get<Screens>().Open);
        computer.Game.Press(Engine.Key.Right);
        Save("2-not-here");
        computer.Tap("learn more");
        computer.Await(() => PicturesOf(computer) == 3, "three pictures");
        Save("3");
        computer.Game.Drag(new Vector2(width / 2f, height / 2.6f), new Vector2(width / 2f, height * 0.8f));
        computer.Game.Wait(1);
        Assert.Empty(computer.Services.Get<Screens>().Open);

        computer.Tap("settings");
        computer.PassGate();
        computer.Tap("all-games");
        Save("5");
        computer.Tap("game letterbrook/download");
        computer.PassGate();
        Assert.Contains("id=com.letterbrook.game", computer.Visitor.Address);
        computer.Game.ExpectNoFailures();

        void Save(string name)
        {
            computer.Game.Wait(2);
            computer.Game.Save($"launchpad-{name}-{width}");
        }

        static int PicturesOf(FamilyComputer computer) => computer.Game.Game.Scenes.All<ScrollArea>()
            .Where(area => area.Thing.Name == "Pictures").Sum(area => area.Content.Elements.Count(picture => !picture.IsFree));
    }

    /// <summary>Small children touch everything, and everything twice.</summary>
    [Theory]
    [InlineData(nameof(IslandsOverview))]
    [InlineData(nameof(Launchpad))]
    [InlineData(nameof(AppsHub))]
    public void WhateverAChildTouchesItIsNeverStuck(string scene)
    {
        using var computer = WithChildren("Mia", "Jonas", "Ada");
        var random = new Random(LongRun.FirstSeed);
        for (var touch = 0; touch < (LongRun.IsWanted ? 3000 : 250); touch++)
        {
            if (computer.Scene != scene && computer.Services.Get<Scenes.SceneSystem>().LoadingQueue.Count == 0) computer.Game.Load(scene);
            var point = new Vector2(random.Next(1280), random.Next(720));
            for (var again = random.Next(1, 3); again > 0; again--) computer.Game.Tap(point);
            computer.Game.Wait(random.NextDouble() * 0.5);
            if (random.Next(12) == 0) computer.Game.Press(Engine.Key.Escape);
        }
        // The last touch may have led to a question for grown-ups.
        computer.Await(() =>
        {
            if (computer.Services.Get<Screens>().Open.Count > 0) computer.Game.Press(Engine.Key.Escape);
            return !computer.Services.Get<WayKeeper>().IsOnTheWay && computer.Game.Game.Display.Cover is null;
        }, "the end of a way");
        computer.Game.Load(scene);
        computer.Game.Wait(1);
        computer.Game.ExpectNoFailures();
    }

    private static string IdOf(FamilyComputer computer, string name) => computer.Children.Single(child => child.Nickname == name).Id;

    /// <summary>A computer on which three children have played.</summary>
    private static FamilyComputer WithChildren(string first, string second, string third, int width = 1280, int height = 720)
    {
        var computer = new FamilyComputer(shape: new SKSizeI(width, height));
        computer.BeginToPlay();
        computer.Game.Do(() =>
        {
            computer.Children.Current!.Nickname = first;
            computer.Children.Update(computer.Children.Current);
            computer.Children.Add(new Profile("two", second, new ProfileMetadata { EmoteId = "robot" }));
            computer.Children.Add(new Profile("three", third, new ProfileMetadata { EmoteId = "panda" }));
        });
        computer.Restart();
        computer.WaitForScene(nameof(IslandsOverview));
        return computer;
    }

    /// <summary>As if the game had been started so often.</summary>
    private static void Start(FamilyComputer computer, int times) => computer.Game.Do(() =>
    {
        var kept = computer.Services.Get<KeptLogin>();
        kept.Data.StartCount = times;
        kept.Save();
    });
}
