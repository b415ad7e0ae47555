using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A child that plays on two computers finds its newest progress on each, whichever way it enters the game.</summary>
[SlowTest]
public sealed class PrePlaySyncTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private const string Liv = "child-liv";

    public void Dispose() => fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(child => child.Id.StartsWith(Liv, StringComparison.Ordinal)));

    [Fact]
    public void Every_entry_to_play_loads_newest_progress()
    {
        using var there = new FamilyTestDevice(fixture.Services);
        there.LogIn("Eva Lind");
        there.SelectProfile("child-emil");
        using var here = new FamilyTestDevice(fixture.Services);
        here.LogIn("Eva Lind");
        var crowns = 10;

        Expect("who plays", () => here.Tap("child child-emil"));
        here.Game.Load("Title");
        Expect("a title that was left open", () => here.Tap("play"));
        here.Restart();
        here.WaitForScene("IslandsOverview");
        Expect("the islands and the launchpad", () =>
        {
            here.Tap("child child-emil");
            here.WaitForScene("Launchpad");
            here.Tap("play");
        });
        LetNoraPlay();
        Expect("the quick menu", () =>
        {
            here.Game.RunOnMainThread(() => here.Game.Game.SetSuspended(true));
            here.Game.Wait(1);
            here.Game.RunOnMainThread(() => here.Game.Game.SetSuspended(false));
            here.Tap("child child-emil");
        });
        LetNoraPlay();
        Expect("a link",
            () => here.Game.RunOnMainThread(() => here.Game.Game.DeepLinks.Open("pawnhollow://play?referrerApp=letterbrook&referrerProfile=child-emil")));
        LetNoraPlay();
        here.Game.Load("Title");
        Expect("the drawer of faces", () =>
        {
            here.Tap("who plays");
            here.Tap("child child-emil");
            here.WaitUntil(() => here.Services.Get<CurrentProfile>().Profile.Id == "child-emil" && here.Game.Game.Display.Cover is null, "Emil's title");
            here.Tap("play");
        });

        void Expect(string way, Action come)
        {
            there.Earn(++crowns);
            there.Game.RunOnMainThread(() => there.Game.Game.SetFocused(false));
            there.Game.Wait(1);
            there.Game.RunOnMainThread(() => there.Game.Game.SetFocused(true));
            there.WaitUntil(() => !there.Services.Get<ProfileSynchronizerManager>().GetOrCreate(there.Children.Get("child-emil")!).IsSynchronizing,
                "the cloud");
            come();
            here.WaitUntil(() => here.Services.Get<CurrentProfile>().Profile.Id == "child-emil", way);
            here.WaitForScene("OpeningFilm", "BeachChapter");
            Assert.Equal((way, crowns), (way, here.Progress.Status.Crowns));
        }

        void LetNoraPlay()
        {
            here.Game.Load(nameof(WhoPlays));
            here.Tap("child child-nora");
            here.WaitForScene("OpeningFilm", "BeachChapter");
            here.Game.Load("BeachChapter");
        }
    }

    /// <summary>Every scene synchronises the save before it loads, except the scenes without play that are listed here.</summary>
    [Fact]
    public void PrePlaySync_runs_before_every_scene_with_play()
    {
        using var device = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        device.PlayFirstSession(crowns: 1);
        var synchronizer = device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(device.Children.Single());
        device.WaitUntil(() => !synchronizer.IsSynchronizing, "the cloud");
        fixture.Services.FaultInjection.FaultMode = FaultMode.Slow;
        Assert.Equal(
            [nameof(AppsHub), nameof(FamilyIntro), nameof(FamilySettings), nameof(IslandsOverview), nameof(Launchpad), nameof(ProfileContext), "Title",
                nameof(WhoPlays)],
            device.Game.Game.Content.Names<SceneTemplate>().ToArray().Where(scene => !Synchronizes(scene)).Order(StringComparer.Ordinal));

        bool Synchronizes(string scene)
        {
            var passing = Task.CompletedTask;
            device.Game.RunOnMainThread(() => passing = device.Services.Get<Scenes.ISceneRedirect>().Redirect(scene));
            var synchronizes = synchronizer.IsSynchronizing;
            device.WaitUntil(() => passing.IsCompleted, scene);
            return synchronizes;
        }
    }

    [Fact]
    public void PrePlaySync_gives_up_after_a_few_seconds()
    {
        using var device = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        device.PlayFirstSession(crowns: 3);
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay) = (FaultMode.Slow, TimeSpan.FromSeconds(60));
        var start = device.Game.Game.Clock.RealTime;
        device.Tap("play");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        // The time includes the scene transition.
        Assert.InRange(device.Game.Game.Clock.RealTime - start, 4, 12);
        Assert.Equal(3, device.Progress.Status.Crowns);
    }

    /// <summary>
    /// A response that arrives after the start of play still counts: the game reloads with the save from the cloud, keeps the items found
    /// meanwhile, and uploads the result for the other devices.
    /// </summary>
    [Theory]
    [InlineData(FaultMode.None)]
    [InlineData(FaultMode.Slow)]
    [InlineData(FaultMode.ConnectionDropped)]
    public void Late_cloud_save_is_merged_during_play(FaultMode then)
    {
        var child = AddLiv($"{then}");
        using var here = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        here.LogIn("Eva Lind");
        here.SelectProfile(child);
        using var there = new FamilyTestDevice(fixture.Services);
        there.LogIn("Eva Lind");
        there.SelectProfile(child);
        there.Earn(30);
        var synchronizer = there.Services.Get<ProfileSynchronizerManager>().GetOrCreate(there.Children.Get(child)!);
        there.WaitUntil(() => !synchronizer.IsSynchronizing, "the cloud");
        there.Game.RunToEnd(() => synchronizer.Synchronize());
        Assert.Equal(SynchronizationState.Synchronized, synchronizer.State);
        // Each response takes longer than the game waits.
        here.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(6), here.TestTimeProvider);
        here.Restart();
        here.WaitForScene(nameof(IslandsOverview));
        here.Game.Load("Title");
        here.Tap("play");
        here.WaitForScene("OpeningFilm");
        here.Game.Load("BeachChapter");
        Assert.NotEqual(30, here.Progress.Status.Crowns);
        here.Game.RunOnMainThread(() =>
        {
            here.Inventory.AddItem(here.Item("coin"), 4);
            here.Inventory.AddItem(here.Item("outfit-pirate"), 1);
            here.Inventory.AddItem(here.Item("key"), 1);
        });
        here.Game.Wait(3);
        if (then == FaultMode.ConnectionDropped)
        {
            fixture.Services.FaultInjection.FaultMode = then;
            here.WaitUntil(() => here.Services.Get<ProfileSynchronizerManager>()
                .GetOrCreate(here.Children.Get(child)!).State == SynchronizationState.Faulted, "silence");
            here.Game.Wait(5);
        }
        // An open sheet is not closed by the reload.
        if (then == FaultMode.None) here.Tap("bag");
        if (then != FaultMode.Slow) fixture.ResetFaults();
        if (then == FaultMode.None)
        {
            here.Game.Wait(10);
            Assert.NotEqual(30, here.Progress.Status.Crowns);
            here.Game.Press(Key.Escape);
        }
        here.Game.WaitForExternal(
            () => here.Game.Game.Scenes.Find(nameof(ProfileContext)) is not null && here.Progress.Status.Crowns == 30, what: "the crowns");
        here.WaitForScene("BeachChapter");
        if (then == FaultMode.Slow) here.WaitUntil(() => here.Services.Get<ProfileSynchronizerManager>().GetOrCreate(here.Children.Get(child)!) is
        { IsSynchronizing: false, State: SynchronizationState.Synchronized }, "the cloud");
        fixture.ResetFaults();
        Assert.Equal((4, 1, 1), Found(here));
        there.Restart();
        there.Game.Load("Title");
        there.Tap("play");
        there.WaitForScene("BeachChapter");
        Assert.Equal((30, (4, 1, 1)), (there.Progress.Status.Crowns, Found(there)));

        static (int Coins, int Outfits, int Keys) Found(FamilyTestDevice device) => (device.Inventory.Count(device.Item("coin")),
            device.Inventory.Count(device.Item("outfit-pirate")), device.Inventory.Count(device.Item("key")));
    }

    /// <summary>
    /// The computer slept. Meanwhile, the child has reached the meadow on another one. The Wi-Fi may return later than the child, who has opened the
    /// bag by then.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Resumed_game_continues_in_chapter_of_other_computer(bool isOffline)
    {
        var child = AddLiv($"{isOffline}");
        using var here = Play(child, "BeachChapter");
        if (isOffline) here.Tap("bag");
        ReachMeadowElsewhere(child);
        if (isOffline) fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        Sleep(here);
        if (isOffline)
        {
            here.WaitFor($"child {child}");
            fixture.ResetFaults();
            here.Game.Wait(15);
            Assert.Equal("BeachChapter", here.Scene);
            here.Tap($"child {child}");
            here.Game.Wait(1);
            here.Game.Press(Key.Escape);
        }
        here.WaitForScene("MeadowChapter");
        // The question who plays must not disappear with the old chapter.
        if (!isOffline) here.WaitFor($"child {child}");
    }

    /// <summary>The better save can't replace the old one until there is space on the disk. The cloud answers later than a reload waits.</summary>
    [Fact]
    public void Resumed_game_is_not_reloaded_repeatedly_on_full_disk()
    {
        var child = AddLiv("disk");
        using var here = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        here.Restart();
        here.LogIn("Eva Lind");
        here.SelectProfile(child);
        here.Game.Load("BeachChapter");
        ReachMeadowElsewhere(child);
        // A folder in the place of the unfinished file makes each attempt to write it fail.
        var obstacle = Directory.CreateDirectory(here.Game.Game.Data.PathOf(StorageUtility.GetKeptSavePath(child) + ".new"));
        here.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(6), here.TestTimeProvider);
        Sleep(here);
        here.Tap($"child {child}");
        here.WaitUntil(() => CountReloads() > 0, "a first attempt");
        // The child is told once that nothing is saved.
        here.WaitUntil(() => here.Services.Get<Framework.Screens>().Open.Count > 0, "the warning");
        here.Game.Wait(1);
        here.Game.Press(Key.Escape);
        here.Game.Wait(120);
        Assert.Equal(1, CountReloads());
        obstacle.Delete();
        here.WaitForScene("MeadowChapter");

        int CountReloads() => here.Game.Lines.Count(line => line.Message.Contains("so the game is reloaded"));
    }

    /// <summary>Better progress from elsewhere is loaded behind a transition. Until that covers the screen, the player can still find coins.</summary>
    [Fact]
    public void Resumed_game_keeps_coins_found_until_it_reloads()
    {
        var child = AddLiv("coins");
        using var here = Play(child, "BeachChapter");
        here.Tap("bag");
        ReachMeadowElsewhere(child);
        Sleep(here);
        here.Tap($"child {child}");
        here.Game.Press(Key.Escape);
        var coins = 0;
        while (here.Game.Game.Scenes.Find("BeachChapter") is not null)
        {
            here.Game.RunOnMainThread(() => here.Inventory.AddItem(here.Item("coin"), 1));
            coins++;
            here.Game.Step(10);
        }
        here.WaitForScene("MeadowChapter");
        Assert.Equal(coins, here.Inventory.Count(here.Item("coin")));
        Assert.True(coins > 1);
    }

    /// <summary>A parent has renamed the child without a network. Later, the child gets another name on another computer.</summary>
    [Fact]
    public void Name_sent_during_play_is_not_sent_again_after_restart()
    {
        var child = AddLiv("name");
        using var here = Play(child, "BeachChapter");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        here.Game.RunToEnd(() => here.Services.Get<FamilyProfileEditor>().Change(here.Children.Get(child)!, new ProfileInput("Livia", 6, "panda")));
        Sleep(here);
        here.WaitFor($"child {child}");
        fixture.ResetFaults();
        here.WaitUntil(() => fixture.Services.TestUserStore.Read(Find).Nickname == "Livia", "the name in the account");
        here.WaitUntil(() => !here.Services.Get<ProfileSynchronizerManager>().GetOrCreate(here.Children.Get(child)!).IsSynchronizing, "the cloud");
        fixture.Services.TestUserStore.Change(all => Find(all).Nickname = "Olivia");
        here.Restart();
        here.WaitForScene(nameof(IslandsOverview));
        Assert.Equal(("Olivia", "Olivia"), (here.Children.Get(child)!.Nickname, fixture.Services.TestUserStore.Read(Find).Nickname));

        Child Find(TestUserData all) => all.Children.Single(one => one.Id == child);
    }

    [Fact]
    public void Resumed_match_goes_on_before_progress_of_other_computer_is_loaded()
    {
        var child = AddLiv("match");
        using var here = Play(child, "Versus");
        here.Tap("start");
        var match = here.Game.Game.Scenes.Active!.Services.Get<MultiplayerController>();
        ReachMeadowElsewhere(child);
        Sleep(here);
        here.Tap($"child {child}");
        here.Game.Wait(3);
        Assert.True(match.IsAlive && match.IsPlaying);
        here.Game.Load("Title");
        here.Tap("play");
        here.WaitForScene("MeadowChapter");
    }

    [Fact]
    public void Resumed_battle_goes_on_before_better_progress_is_loaded()
    {
        var child = AddLiv("battle");
        using var here = Play(child, "BeachChapter");
        var player = new ChapterDriver(here.Game);
        here.Game.RunOnMainThread(() =>
        {
            player.PlayerPiece.GameObject.WorldPosition = BeachPlayer.At("11,2").Centre;
            player.PlayerPiece.UpdateCellFromPosition();
        });
        here.Game.Wait(1);
        player.EnterBattle(BeachPlayer.At("12,2"));
        ReachMeadowElsewhere(child);
        Sleep(here);
        here.Tap($"child {child}");
        here.Game.Wait(10);
        var battle = player.Battle!;
        here.Game.RunOnMainThread(battle.Leave);
        // The game must not be reloaded before the pieces are back in their slots.
        here.Game.Until(() => !battle.IsBoardInUse || here.Services.Get<Scenes.SceneSystem>().LoadingQueue.Count > 0);
        Assert.False(battle.IsBoardInUse);
        here.WaitForScene("MeadowChapter");
    }

    /// <summary>
    /// Both computers were offline. The save on this one wins, but the item bought on the other one is added to it at the next change of
    /// chapter.
    /// </summary>
    [Fact]
    public void Item_of_losing_save_is_added_to_winning_save()
    {
        using var here = new FamilyTestDevice(fixture.Services);
        here.LogIn("Eva Lind");
        here.SelectProfile("child-emil");
        using var there = new FamilyTestDevice(fixture.Services);
        there.LogIn("Eva Lind");
        there.SelectProfile("child-emil");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        here.Game.Load("BeachChapter");
        here.Game.RunOnMainThread(() => here.Inventory.AddItem(here.Item("crown"), 50));
        var crowns = here.Inventory.Count(here.Item("crown"));
        here.Game.Wait(3);
        there.Game.Load("BeachChapter");
        there.Game.RunOnMainThread(() => there.Inventory.AddItem(there.Item("outfit-bee"), 1));
        there.Game.Wait(3);
        fixture.ResetFaults();
        Synchronize(there);
        Synchronize(here);
        Assert.Equal(0, here.Inventory.Count(here.Item("outfit-bee")));
        here.Game.RunOnMainThread(() => _ = here.Services.Get<Scenes.SceneSystem>().LoadScene("MeadowChapter"));
        here.WaitUntil(() => here.Game.Game.Scenes.Active?.Name != "BeachChapter", "the way on");
        here.WaitForScene("MeadowChapter", "BeachChapter");
        Assert.Equal((crowns, 1), (here.Progress.Status.Crowns, here.Inventory.Count(here.Item("outfit-bee"))));

        static void Synchronize(FamilyTestDevice device)
        {
            var synchronizer = device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(device.Children.Get("child-emil")!);
            device.WaitUntil(() => !synchronizer.IsSynchronizing, "the cloud");
            device.Game.RunToEnd(() => synchronizer.Synchronize());
        }
    }

    /// <summary>Adds a new child to the account, because progress from other tests would win. Returns its id.</summary>
    private string AddLiv(string test)
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Children.Add(new Child { Id = Liv + test, Parent = "parent-eva", Nickname = "Liv" });
            return all.Children.Count;
        });
        return Liv + test;
    }

    private FamilyTestDevice Play(string child, string scene)
    {
        var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile(child);
        device.Game.Load(scene);
        return device;
    }

    private void ReachMeadowElsewhere(string child)
    {
        using var there = Play(child, "MeadowChapter");
        there.Game.RunOnMainThread(() => there.Inventory.AddItem(there.Item("crown"), 1));
        there.Game.Load("Title");
        var synchronizer = there.Services.Get<ProfileSynchronizerManager>().GetOrCreate(there.Children.Get(child)!);
        there.WaitUntil(() => !synchronizer.IsSynchronizing, "the cloud");
        there.Game.RunToEnd(() => synchronizer.Synchronize());
    }

    private static void Sleep(FamilyTestDevice device)
    {
        device.TestTimeProvider.Advance(TimeSpan.FromHours(8));
        device.Game.RunOnMainThread(() =>
        {
            device.Game.Game.SetSuspended(true);
            device.Game.Game.SetSuspended(false);
        });
    }
}
