using System.Numerics;
using Newtonsoft.Json.Linq;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The debug menu, used by taps.</summary>
public sealed class DebugMenuTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Two taps open a board, three add an item. The item is kept on the next board.</summary>
    [Fact]
    public void Debug_menu_opens_any_board_and_adds_any_item()
    {
        using var game = Start(nameof(Title));
        game.Tap("testers");
        game.Wait(0.5);
        game.Tap("board 2.4");
        Arrive(game, nameof(MeadowChapter), 3);
        game.Tap("testers");
        game.Wait(0.5);
        game.Tap("Items");
        game.Wait(0.3);
        game.Tap("lantern");
        game.Tap("queen");
        game.Tap("queen");
        game.Tap("no queen");
        game.SavePicture("tester-gifts");
        game.Press(Key.Escape);
        game.Wait(0.5);
        Assert.Equal((1, 1), (Count(game, "lantern"), Count(game, "queen")));
        game.Tap("testers");
        game.Wait(0.5);
        game.Tap("Boards");
        game.Wait(0.3);
        game.Tap("board 1.2");
        Arrive(game, nameof(BeachChapter), 1);
        Assert.Equal((1, 1, 0), (Count(game, "lantern"), Count(game, "queen"), Count(game, "knight")));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Restored_backup_replaces_later_progress()
    {
        using (var child = new ChapterDriver(nameof(BeachChapter), BeachPlayer.Rows, folder, parts: TesterMode.Install))
        {
            var game = child.Game;
            Open(game, "Saves");
            game.Tap("backup name");
            game.Game.Input.Type("../before the coin");
            game.Press(Key.Enter);
            Assert.Empty(Directory.GetFiles(Path.Combine(folder), "*before*", SearchOption.AllDirectories));
            game.Tap("backup name");
            game.Press(Key.Home);
            for (var i = 0; i < 3; i++) game.Press(Key.Delete);
            game.Tap("keep");
            File.WriteAllText(Path.Combine(folder, "BackupDataPersistence", "torn.txt"), "{\"backupName\":\"torn\",\"dataKeys\":[\"a\"");
            File.WriteAllText(Path.Combine(folder, "BackupDataPersistence", "odd.txt"), "{\"dataKeys\":[\"child\"],\"dataValues\":[\"?\"]}");
            game.Tap("Saves");
            game.Wait(0.3);
            game.Tap("view before the coin");
            game.Wait(0.3);
            game.SavePicture("tester-backups");
            string[] unreadable = ["odd", "torn"];
            Assert.All(unreadable, name => Assert.Equal(
                (false, true), (game.Game.Input.Find($"restore {name}") is not null, game.Game.Input.Find($"delete {name}") is not null)));
            game.Press(Key.Escape);
            game.Wait(0.5);
            child.Walk("9,16 10,16");
            Assert.Equal(1, child.Count("coin"));
            Open(game, "Saves");
            game.Tap("restore before the coin");
            Arrive(game, nameof(BeachChapter), 0);
            Assert.Equal(0, Count(game, "coin"));
            game.Wait(3);
            Assert.Equal(unreadable, game.Failures.Distinct().Select(failure => unreadable.Single(name => failure.Contains($"{name}.txt"))).Order());
        }
        using var again = new ChapterDriver(nameof(BeachChapter), BeachPlayer.Rows, folder);
        Assert.Equal((0, BeachPlayer.At("8,16")), (again.Count("coin"), again.PlayerPiece.Cell));
        Assert.Null(again.Game.Game.Input.Find("testers"));
    }

    /// <summary>
    /// Restoring a backup switches to the profile that was active when it was made. IsOfMissingProfile is true once that profile no longer
    /// exists.
    /// </summary>
    [Fact]
    public void Backup_is_restored_to_its_own_profile()
    {
        using var child = new ChapterDriver(nameof(BeachChapter), BeachPlayer.Rows, folder, parts: TesterMode.Install);
        var game = child.Game;
        var (dumper, children) = (child.Scene.Services.Get<DataPersistenceDumper>(), game.Game.Services.Get<IProfileManager>());
        child.Walk("9,16 10,16");
        var (first, bo) = (children.Current!, game.Game.Services.Get<LocalProfileEditor>().Add("Bo"));
        var mine = dumper.DumpData("mine");
        Assert.Contains("preferences/ProfileManagement", mine.Data.Keys);
        game.RunOnMainThread(() => _ = game.Game.Services.Get<LocalProfileEditor>().SwitchTo(bo));
        Arrive(game, nameof(BeachChapter), 0);
        Assert.Equal((bo, 0, false), (children.Current, Count(game, "coin"), dumper.IsOfMissingProfile(mine)));
        game.RunOnMainThread(() => _ = dumper.LoadData(mine));
        Arrive(game, nameof(BeachChapter), 0);
        Assert.Equal((first, 1, 2), (children.Current, Count(game, "coin"), children.Count));
        mine.Data["child"] = mine.Data["child"].Replace(first.Id, "gone");
        Assert.True(dumper.IsOfMissingProfile(mine));
    }

    [Fact]
    public void Partial_backup_can_replace_all_other_data()
    {
        using var child = new ChapterDriver(nameof(BeachChapter), BeachPlayer.Rows, folder, parts: TesterMode.Install);
        var (game, dumper) = (child.Game, child.Scene.Services.Get<DataPersistenceDumper>());
        var (children, preferences) = (game.Game.Services.Get<IProfileManager>(), game.Game.Services.Get<IDataStorage>());
        var first = children.Current;
        child.Walk("9,16 10,16");
        game.RunOnMainThread(() => dumper.DumpAndSave("coins", "child/Status", "child/none"));
        var file = Path.Combine(folder, "BackupDataPersistence", "coins.txt");
        game.WaitForExternal(() => File.Exists(file));
        var written = JObject.Parse(File.ReadAllText(file));
        Assert.Equal(["backupName", "dateTimeSerialized", "dataKeys", "dataValues"], written.Properties().Select(member => member.Name));
        Assert.Equal(["child/Status", "child"], written["dataKeys"]!.Values<string>());
        game.RunOnMainThread(() => preferences.SetString("stray", "1"));
        game.RunOnMainThread(() => _ = dumper.LoadData(Assert.Single(dumper.GetBackups()).Data!, resetPersistence: true));
        Arrive(game, nameof(BeachChapter), 0);
        Assert.Equal((1, false, first), (Count(game, "coin"), preferences.HasKey("stray"), children.Current));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Debug_menu_loads_last_save_and_wipes_progress()
    {
        using var child = new ChapterDriver(nameof(BeachChapter), BeachPlayer.Rows, parts: TesterMode.Install);
        var game = child.Game;
        child.Walk("9,16 10,16");
        Open(game, "Saves");
        game.Tap("saving");
        game.Press(Key.Escape);
        game.Wait(0.5);
        child.Walk("9,16");
        Open(game, "Saves");
        game.Tap("load");
        Arrive(game, nameof(BeachChapter), 0);
        Assert.Equal((1, BeachPlayer.At("10,16")), (Count(game, "coin"), Leader(game)));
        Open(game, "Saves");
        game.Game.Input.Press(game.Game.Input.Find("wipe")!.Value);
        game.Wait(1.2);
        game.Game.Input.Release(default);
        Arrive(game, nameof(BeachChapter), 0);
        Assert.Equal((0, BeachPlayer.At("8,16")), (Count(game, "coin"), Leader(game)));
        game.ExpectNoFailures();
        Open(game, "Options");
        game.Tap("fail");
        Assert.Contains("Debug Test Exception", Assert.Single(game.Failures));
        game.Tap("advanced");
        game.Wait(0.3);
        Assert.Null(game.Game.Input.Find("Scenes"));

        static Cell Leader(TestGame game) => game.Game.Scenes.Active!.Find<BoardPiecePlayer>()!.BoardPiece.Cell;
    }

    [Fact]
    public void Debug_menu_manages_profiles_without_parental_gate()
    {
        using var game = Start(nameof(Title));
        var children = game.Game.Services.Get<Sync.IProfileManager>();
        Open(game, "Children");
        game.Tap("new profile");
        game.Wait(0.2);
        game.Tap("new profile");
        game.Wait(0.2);
        Assert.Equal(["", "PROFILE1", "PROFILE2"], children.Select(child => child.Nickname));
        game.Tap($"remove {children.Last().Id}");
        game.Wait(0.2);
        game.Tap($"play {children.Last().Id}");
        game.WaitForExternal(() => children.Current!.Nickname == "PROFILE1" && game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
        Assert.Equal(2, children.Count);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Debug_report_has_no_names_emails_or_tokens()
    {
        using var game = Start(nameof(Title));
        var services = game.Game.Scenes.Active!.Services;
        var app = services.Get<IAppDataStorage>();
        game.RunOnMainThread(() =>
        {
            services.Get<LocalProfileEditor>().Rename(services.Get<CurrentProfile>().Profile, "Åse \"B\"");
            _ = services.Get<AccountManager>().Save("anna@example.com", true);
            app.SetString("LoginAccess.Save", "secret token");
            app.SetString("others", """{"nickname":"Åse \"B\"","mail":"other@example.com"}""");
        });
        Open(game, "Device");
        var report = game.Game.Scenes.All<OptionManager>().Single().WriteReport();
        Assert.Contains("app/others", report);
        foreach (var secret in new[] { "secret token", "LoginAccess", "se \\", "example.com" }) Assert.DoesNotContain(secret, report);
    }

    /// <summary>A late tap does not count, not even as the first of a new series.</summary>
    [Theory]
    [InlineData(3, true, 0.25, 0.25)]
    [InlineData(3, false, 0.25, 0.35, 0.2, 0.2)]
    [InlineData(3, true, 0.25, 0.35, 0.2, 0.2, 0.2)]
    [InlineData(2, false, 0.2, 0.2, 0.2)]
    public void Three_quick_taps_with_three_fingers_open_debug_menu(int fingers, bool opens, params double[] pauses)
    {
        using var game = Start(nameof(Title));
        foreach (var pause in pauses.Prepend(0.1))
        {
            game.Step((int)Math.Round(pause * 60) - 2);
            for (var finger = 0; finger < fingers; finger++) game.Game.Input.Press(new Vector2(1000 + 40 * finger, 500), finger);
            game.Step();
            for (var finger = 0; finger < fingers; finger++) game.Game.Input.Release(new Vector2(1000 + 40 * finger, 500), finger);
            game.Step();
        }
        Assert.Equal(opens, game.Game.Services.Get<DebugSystem>().IsOpen);
    }

    /// <summary>Starts from the screen where a match is chosen.</summary>
    [Fact]
    public void Debug_menu_starts_match_from_FEN_and_ends_it()
    {
        using var game = Start(nameof(Versus));
        var match = game.Game.Scenes.Active!.Find<MultiplayerController>()!;
        Open(game, "Match");
        game.Tap("fen");
        game.Game.Input.Type("7k/8/8/8/8/8/R7/K7 w - - 0 1");
        game.Tap("begin own");
        game.Until(() => match is { IsPlaying: true, IsMoving: false });
        Assert.Equal("7k/8/8/8/8/8/R7/K7 w - - 0 1", ChessEngine.FenUtility.CurrentFen(match.Board!));
        Open(game, "Match");
        game.SavePicture("tester-match");
        game.Tap("end black");
        game.Until(() => match.Result == Winner.Black);
        game.Until(() => game.Game.Input.Find("retry") is not null);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Match_ended_before_its_pieces_appear_shows_result()
    {
        using var game = Start(nameof(Versus));
        game.Tap("start");
        game.Wait(0.2);
        Open(game, "Match");
        game.Tap("end white");
        game.Until(() => game.Game.Input.Find("retry") is not null);
        game.ExpectNoFailures();
    }

    /// <summary>The player's side is human again when a new match is chosen.</summary>
    [Fact]
    public void Debug_menu_lets_computer_play_against_itself()
    {
        using var game = Start(nameof(Versus));
        var scene = game.Game.Scenes.Active!;
        var (match, settings) = (scene.Find<MultiplayerController>()!, scene.Services.Get<MultiplayerSettings>());
        Open(game, "Match");
        game.Tap("match type");
        game.Wait(0.3);
        game.SavePicture("tester-match-type");
        game.Tap("The computer alone");
        game.Tap("begin anew");
        game.Until(() => match.Board?.AllGameMoves.Count >= 3);
        game.SavePicture("tester-computer-alone");
        Assert.Equal(MatchType.AIVsAI, settings.MatchType);
        game.Tap("menu");
        game.Wait(0.6);
        game.Tap("choose");
        game.Wait(0.6);
        game.Tap("choose");
        game.Wait(1);
        Assert.Equal((MatchType.HumanVsAI, null), (settings.MatchType, match.Board));
        game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("wide", 1280, 720)]
    [InlineData("square", 960, 720)]
    [InlineData("upright", 720, 1280)]
    public void Debug_menu_pages_fit_every_window_width(string shape, int width, int height)
    {
        using var game = Start(nameof(BeachChapter));
        game.Game.Display.Resize(width, height);
        game.Wait(0.5);
        game.SavePicture($"tester-{shape}-closed");
        game.Tap("testers");
        game.Wait(0.5);
        foreach (var page in game.Game.Services.Get<DebugSystem>().Debuggers.Select(debugger => debugger.Title).ToArray())
        {
            game.Tap(page);
            game.Wait(0.5);
            game.SavePicture($"tester-{shape}-{page}");
            Assert.All(game.Game.Scenes.All<Control>().Where(control => control.IsActive), control =>
                Assert.InRange(control.ScreenPosition.X, 0, width));
        }
        game.ExpectNoFailures();
    }

    private static TestGame Start(string scene)
    {
        var game = new TestGame(AllContent.Install, TesterMode.Install);
        game.Load(scene);
        game.Wait(1);
        return game;
    }

    private static void Open(TestGame game, string page)
    {
        game.Tap("testers");
        game.Wait(0.5);
        game.Tap(page);
        game.Wait(0.5);
    }

    private static void Arrive(TestGame game, string chapter, int board)
    {
        game.WaitForExternal(() => game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is not null);
        game.WaitForExternal(() => game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
        game.Wait(0.5);
        var scene = game.Game.Scenes.Active!;
        Assert.Equal((chapter, board), (scene.Name, scene.Services.Get<BoardSequence>().CurrentIndex));
    }

    private static int Count(TestGame game, string item) =>
        game.Game.Scenes.Active!.Services.Get<InventorySystem>().Inventory.Count(game.Game.Content.Get<Item>(item));
}
