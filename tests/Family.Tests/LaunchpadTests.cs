using System.Numerics;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>The islands overview on the way into the game, and the screen with the publisher's other games.</summary>
public sealed class LaunchpadTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    public static TheoryData<int, int> Windows { get; } = new() { { 1280, 720 }, { 960, 720 }, { 1680, 720 }, { 720, 1280 } };

    [Theory]
    [MemberData(nameof(Windows))]
    public void IslandsOverview_starts_game_in_two_taps(int width, int height)
    {
        using var device = WithChildren("Mia", "Jonas", "Ada", width, height);
        device.Game.Wait(1);
        device.Game.SavePicture($"launchpad-1-islands-{width}");
        var sides = FindSides();
        device.Tap($"child {IdOf(device, "Jonas")}");
        device.Game.Wait(0.2);
        device.Game.SavePicture($"launchpad-1-flight-{width}");
        device.WaitUntil(() => device.Scene == nameof(Launchpad), "the end of the flight");
        device.Game.SavePicture($"launchpad-2-arrival-{width}");
        // The first frame continues the flight: nothing else has appeared yet.
        Assert.Equal(0, device.Game.Game.Scenes.Active!.Find<PrimaryButton>()!.GameObject.FindAbove<Group>()!.Opacity);
        device.WaitForScene(nameof(Launchpad));
        device.Game.Wait(2);
        device.Game.SavePicture($"launchpad-2-{width}");
        Assert.Subset(sides, FindSides());
        device.Tap("play");
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Jonas", device.Services.Get<CurrentProfile>().Profile.Nickname);
        device.Game.ExpectNoFailures();

        // Each island with its side: -1 left of this game, 1 right of it.
        HashSet<(string, int)> FindSides() => [.. device.Game.Game.Scenes.All<Island>()
            .Select(island => (island.GameObject.Name, Math.Sign(MathF.Round(island.ScreenPosition.X - width / 2f))))];
    }

    /// <summary>The window fills half of the screen, beside another one.</summary>
    [Fact]
    public void Half_screen_islands_take_taps_where_controls_are_drawn()
    {
        using var device = WithChildren("Mia", "Jonas", "Ada", 960, 1080);
        device.Game.Wait(1);
        Assert.Equal("king", device.Game.Game.Input.FindArea(device.Game.FindDrawn("king"))?.GameObject.Name);
        device.Game.Tap(device.Game.FindDrawn("child two"));
        device.Game.Until(() => device.Scene == nameof(Launchpad));
        device.WaitForScene(nameof(Launchpad));
        device.Game.Wait(1);
        device.Game.SavePicture("launchpad-2-half");
        device.Game.Tap(device.Game.FindDrawn("play"));
        device.Game.Wait(1);
        device.WaitForScene("OpeningFilm");
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void IslandsOverview_with_one_child_needs_no_profile_choice(int width, int height)
    {
        using var device = new FamilyTestDevice(shape: new SKSizeI(width, height));
        device.BeginToPlay();
        device.Game.Load("Title");
        // In the first starts, the overview is skipped.
        device.Game.RunOnMainThread(() => _ = device.Services.Get<FamilyNavigator>().GoToIslands());
        device.WaitForScene("OpeningFilm");
        SetStartCount(device, new LaunchSettings().StartsBeforeShowingAppsHub);
        device.Restart();
        device.WaitForScene(nameof(IslandsOverview));
        device.Game.Wait(1);
        device.Game.SavePicture($"launchpad-1-alone-{width}");
        device.Tap("play");
        device.WaitForScene(nameof(Launchpad));
        device.Tap("play");
        device.WaitForScene("OpeningFilm");
        device.Game.ExpectNoFailures();
    }

    [Fact]
    public void IslandsOverview_stays_usable_after_failed_scene_load()
    {
        using var device = new FamilyTestDevice();
        device.BeginToPlay();
        device.Game.RunOnMainThread(() => _ = device.Services.Get<FamilyNavigator>().GoToIslands());
        device.WaitForScene(nameof(IslandsOverview));
        var failingSceneRedirect = new FailingSceneRedirect();
        device.Game.RunOnMainThread(() => device.Services.Bind(failingSceneRedirect).As<Scenes.ISceneRedirect>());
        device.WaitUntil(() => failingSceneRedirect.HasFailed, "the failed scene load");
        device.Tap("play");
        device.WaitForScene(nameof(Launchpad));
    }

    /// <summary>With a slow server, the list of children may arrive after the islands are shown.</summary>
    [Fact]
    public void IslandsOverview_updates_when_profile_list_changes()
    {
        using var device = WithChildren("Mia", "Jonas", "Ada", 1280, 720);
        device.Game.RunOnMainThread(() =>
        {
            device.Children.Remove(device.Children.Get("two")!);
            device.Children.Add(new Profile("four", "Emil", new ProfileMetadata { EmoteId = "robot" }));
        });
        device.Tap("child four");
        device.WaitForScene(nameof(Launchpad));
        Assert.Equal("four", device.Children.Current!.Id);
        device.Game.ExpectNoFailures();
    }

    /// <summary>The new shape replaces the face that has been tapped, while it hops.</summary>
    [Fact]
    public void IslandsOverview_starts_flight_although_window_changes()
    {
        using var device = WithChildren("Mia", "Jonas", "Ada");
        device.Game.Wait(1);
        device.Game.Tap("child two");
        device.Game.Game.Display.Resize(960, 720);
        device.Game.Wait(3);
        Assert.Equal(nameof(Launchpad), device.Scene);
        device.Game.ExpectNoFailures();
    }

    /// <summary>The server was slow, so a child sees a placeholder when the only child of the account arrives.</summary>
    [Theory]
    [InlineData("Title")]
    [InlineData(nameof(Launchpad))]
    public void Removed_placeholder_starts_no_game_of_sibling(string scene)
    {
        using var device = new FamilyTestDevice();
        device.WaitUntilLoaded();
        device.Game.RunToEnd(device.Services.Get<DefaultProfiles>().EnsureActiveProfile);
        device.Game.Load(scene);
        device.Game.RunOnMainThread(() => device.Children.Add(new Profile("mia", "Mia", new ProfileMetadata { EmoteId = "robot" })));
        device.Tap("play");
        device.WaitForScene(nameof(WhoPlays));
    }

    [Fact]
    public void Selected_profile_starts_although_list_changes()
    {
        using var device = WithChildren("Mia", "Jonas", "Ada", 1280, 720);
        device.Game.Load(nameof(WhoPlays));
        device.WaitFor("child two");
        device.Game.Wait(0.7);
        device.Game.Tap("child two");
        device.Game.RunOnMainThread(() => device.Children.Add(new Profile("four", "Emil", new ProfileMetadata { EmoteId = "robot" })));
        device.WaitForScene("OpeningFilm");
        Assert.Equal("two", device.Children.Current!.Id);
    }

    [Fact]
    public void All_faces_stay_faded_except_selected_one()
    {
        using var device = WithChildren("Mia", "Jonas", "Ada", 1280, 720);
        device.Game.Load(nameof(WhoPlays));
        device.WaitFor("child two");
        device.Game.Wait(0.7);
        device.Game.Tap("child two");
        // The transition to the game has begun by then, and the child is the last player.
        device.Game.Wait(0.5);
        Assert.Equal("Flower of child two face", Assert.Single(device.Game.Game.Scenes.All<ChildFlower>(), flower => flower.Opacity == 1).GameObject.Name);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(10)]
    public void IslandsOverview_scrolls_to_each_of_many_children(int count)
    {
        using var device = new FamilyTestDevice();
        device.BeginToPlay();
        device.Game.RunOnMainThread(() =>
        {
            for (var i = 1; i < count; i++)
                device.Children.Add(new Profile($"child-{i}", i == 2 ? "Maximilian-Alexander" : $"Kim {i}",
                    new ProfileMetadata { EmoteId = Avatars.Names[i] }));
        });
        device.Restart();
        device.WaitForScene(nameof(IslandsOverview));
        device.Game.Wait(1);
        device.Game.Drag(new Vector2(1000, 600), new Vector2(300, 600));
        device.Game.Wait(1);
        device.Game.SavePicture($"launchpad-1-many-{count}");
        device.Tap($"child child-{count - 1}");
        device.WaitForScene(nameof(Launchpad));
        Assert.Equal($"child-{count - 1}", device.Children.Current!.Id);
    }

    /// <summary>A child that can't read looks for its own face, and may not know that the list scrolls.</summary>
    [Fact]
    public void Drawer_over_islands_shows_seven_faces_without_scrolling()
    {
        using var device = WithChildren("Mia", "Jonas", "Ada");
        foreach (var name in new[] { "Emil", "Liv", "Oskar", "Zoé" }) device.AddChild(name);
        device.Game.Load(nameof(Launchpad));
        device.Tap("who plays");
        Assert.Equal(0, device.Game.Game.Scenes.All<ProfileList>().Single().HiddenBelow);
    }

    /// <summary>Without a gap, two names would read as one.</summary>
    [Theory]
    [MemberData(nameof(Windows))]
    public void Names_of_neighbours_never_touch(int width, int height)
    {
        using var device = WithChildren("Konstantin", "Konstantin", "Maximilian Alexander", width, height);
        Check();
        device.Game.RunOnMainThread(() =>
        {
            foreach (var name in new[] { "Marguerite", "Annika Karoliina", "Wilhelmine Margrethe" })
                device.Children.Add(new Profile(name, name, new ProfileMetadata { EmoteId = "reindeer" }));
        });
        Check();

        void Check()
        {
            foreach (var scene in new[] { nameof(IslandsOverview), nameof(WhoPlays), nameof(Launchpad) })
            {
                device.Game.Load(scene);
                device.Game.Wait(1);
                CheckNames(scene);
            }
            device.Tap("who plays");
            CheckNames("drawer");
            device.Game.Press(Key.Escape);
            device.Game.Wait(1);
            device.Tap("settings");
            device.PassGate();
            device.Tap("my-kids");
            CheckNames("settings");
            device.Game.Press(Key.Escape);
        }

        void CheckNames(string screen)
        {
            device.Game.Wait(1);
            device.Game.SavePicture($"names/{screen}-{device.Children.Count}-{width}");
            var names = device.Game.Game.Scenes.All<NameTag>().Where(name => name.Text.Length > 0).ToArray();
            foreach (var (left, right) in names.SelectMany(left => names.Select(right => (left, right))))
            {
                var distance = (right.ScreenPosition - left.ScreenPosition) / left.Canvas!.PixelsPerUnit;
                if (distance.X <= 0 || MathF.Abs(distance.Y) > left.Height) continue;
                var gap = distance.X - (left.Width + right.Width) / 2;
                Assert.True(gap > 11.9f, $"{screen}: only {gap} units are between {left.Text} and {right.Text}.");
            }
        }
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Launchpad_shows_details_and_downloads_of_other_games(int width, int height)
    {
        using var device = new FamilyTestDevice(fixture.Services, shape: new SKSizeI(width, height));
        device.PlayFirstSession();
        // A new family should get to know this game first.
        Assert.Null(device.Game.Game.Input.Find("other games"));
        SetStartCount(device, new LaunchSettings().StartsBeforeShowingAppsHub + 1);
        device.Game.Load("Title");
        device.Game.Wait(1);
        device.Game.SavePicture($"launchpad-title-{width}");
        device.Tap("other games");
        device.WaitForScene(nameof(Launchpad));
        // The winter season changes pictures and music.
        var music = device.Services.Get<LaunchpadLook>().Music!;
        device.WaitUntil(() => device.Game.PlayedSounds.Any(one => one.Sound.Name == music && one is { HasEnded: false, Volume: > 0.2f }), "music of winter");
        device.Tap("learn more");
        device.WaitUntil(() => PicturesOf(device) == 3, "three pictures");
        Save("3-ours");
        // They fill the drawer, or can be scrolled.
        var pictures = device.Game.Game.Scenes.All<ScrollArea>().Single(area => area.GameObject.Name == "Pictures");
        Assert.InRange(pictures.Content.Elements.Where(picture => !picture.IsFree).Sum(picture => picture.Width), pictures.Width - 120, float.MaxValue);
        device.Tap("film");
        device.Game.Wait(2);
        device.Tap("skip");
        device.Tap("close");
        Assert.Empty(device.Services.Get<Screens>().Open);
        device.Game.Press(Engine.Key.Right);
        Save("2-not-here");
        device.Tap("learn more");
        device.WaitUntil(() => PicturesOf(device) == 3, "three pictures");
        Save("3");
        device.Game.Drag(new Vector2(width / 2f, height / 2.6f), new Vector2(width / 2f, height * 0.8f));
        device.Game.Wait(1);
        Assert.Empty(device.Services.Get<Screens>().Open);

        device.Tap("settings");
        device.PassGate();
        device.WaitForScene(nameof(FamilySettings));
        device.Game.Wait(0.5);
        device.Tap("all-games");
        Save("5");
        device.Tap("game letterbrook/download");
        device.PassGate();
        Assert.Contains("id=com.letterbrook.game", device.BrowserDriver.Address);
        device.Game.ExpectNoFailures();

        void Save(string name)
        {
            device.Game.Wait(2);
            device.Game.SavePicture($"launchpad-{name}-{width}");
        }

        static int PicturesOf(FamilyTestDevice device) => device.Game.Game.Scenes.All<ScrollArea>()
            .Where(area => area.GameObject.Name == "Pictures").Sum(area => area.Content.Elements.Count(picture => !picture.IsFree));
    }

    /// <summary>Small children tap everything, often twice.</summary>
    [Theory]
    [InlineData(nameof(IslandsOverview))]
    [InlineData(nameof(Launchpad))]
    [InlineData(nameof(AppsHub))]
    public void Random_taps_never_block_family_screens(string scene)
    {
        using var device = WithChildren("Mia", "Jonas", "Ada");
        var random = new Random(LongTests.FirstSeed);
        for (var touch = 0; touch < (LongTests.IsWanted ? 3000 : 250); touch++)
        {
            if (device.Scene != scene && device.Services.Get<Scenes.SceneSystem>().LoadingQueue.Count == 0) device.Game.Load(scene);
            var point = new Vector2(random.Next(1280), random.Next(720));
            for (var again = random.Next(1, 3); again > 0; again--) device.Game.Tap(point);
            device.Game.Wait(random.NextDouble() * 0.5);
            if (random.Next(12) == 0) device.Game.Press(Engine.Key.Escape);
        }
        // The last tap may have opened the parental gate.
        device.WaitUntil(() =>
        {
            if (device.Services.Get<Screens>().Open.Count > 0) device.Game.Press(Engine.Key.Escape);
            return !device.Services.Get<NavigationLock>().IsNavigating && device.Game.Game.Display.Cover is null;
        }, "the end of a way");
        device.Game.Load(scene);
        device.Game.Wait(1);
        device.Game.ExpectNoFailures();
    }

    private static string IdOf(FamilyTestDevice device, string name) => device.Children.Single(child => child.Nickname == name).Id;

    /// <summary>A device with three profiles.</summary>
    private static FamilyTestDevice WithChildren(string first, string second, string third, int width = 1280, int height = 720)
    {
        var device = new FamilyTestDevice(shape: new SKSizeI(width, height));
        device.BeginToPlay();
        device.Game.RunOnMainThread(() =>
        {
            device.Children.Current!.Nickname = first;
            device.Children.Update(device.Children.Current);
            device.Children.Add(new Profile("two", second, new ProfileMetadata { EmoteId = "robot" }));
            device.Children.Add(new Profile("three", third, new ProfileMetadata { EmoteId = "panda" }));
        });
        device.Restart();
        device.WaitForScene(nameof(IslandsOverview));
        return device;
    }

    private static void SetStartCount(FamilyTestDevice device, int times) => device.Game.RunOnMainThread(() =>
    {
        var store = device.Services.Get<LoginStore>();
        store.Data.StartCount = times;
        store.Save();
    });
}
