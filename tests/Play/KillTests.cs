using System.Diagnostics;
using System.Globalization;
using Pawnhollow.Content;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Plays in another process and kills it, like an empty battery. Progress must be on disk two seconds after it was made.</summary>
[SlowTest]
public sealed class KillTests
{
    private const string Folder = "PAWNHOLLOW_PLAYS_IN";
    private const string How = "PAWNHOLLOW_PLAYS_HOW";
    private const string Where = "PAWNHOLLOW_PLAYS_WHERE";

    /// <summary>Longer than any run takes, even on a busy machine. After that the other process counts as hung.</summary>
    private static readonly TimeSpan WaitTimeout = TimeSpan.FromMinutes(15);

    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Progress_survives_process_kill_after_any_board(string chapter)
    {
        var book = ChapterTestData.All[chapter];
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var played = 0;
        foreach (var board in LongTests.IsWanted ? Enumerable.Range(1, book.Boards.Count) : [book.KillAfter])
        {
            var promised = PlayAndKill(book, folder, played..board);
            played = board;
            using var child = book.Open(folder);
            Assert.Equal(promised, child.SaveData);
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    /// <summary>The other process: plays some boards, waits two seconds, reports the progress and waits to be killed.</summary>
    [Fact(Explicit = true)]
    public void Child_process_plays_given_boards_until_killed()
    {
        ChildProcess.ExitWithParent();
        var folder = Environment.GetEnvironmentVariable(Folder) ?? throw new InvalidOperationException($"{Folder} says where to play.");
        var book = ChapterTestData.All[Environment.GetEnvironmentVariable(Where)!];
        using var child = book.Open(folder);
        foreach (var board in Environment.GetEnvironmentVariable(How)!.Split(' '))
            book.Boards[int.Parse(board, CultureInfo.InvariantCulture)](child);
        for (var i = 0; i < 120; i++)
        {
            child.Game.Step();
            // Writing to disk takes real time, not game time.
            Thread.Sleep(16);
        }
        File.WriteAllText(folder + ".new", child.SaveData);
        File.Move(folder + ".new", Promise(folder));
        Thread.Sleep(Timeout.Infinite);
    }

    /// <summary>Kills at random moments: also during a step, a battle or a celebration.</summary>
    [Fact]
    public void Process_kill_at_any_moment_loses_at_most_two_seconds()
    {
        var (games, kills, longest) = LongTests.IsWanted ? (16, 25, 12_000) : (1, 1, 3000);
        LongTests.PlayAll(games, seed =>
        {
            var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
            var random = new Random(seed);
            // Each game begins in another chapter.
            using (var child = ChapterTestData.Story[seed % ChapterTestData.Story.Count].Open(folder)) child.Game.Wait(1);
            for (var kill = 0; kill < kills; kill++)
            {
                var had = PlayOnAndKill(folder, random.Next(), random.Next(200, longest));
                using var child = ChapterTestData.Beach.Open(folder, fromTitle: true);
                var found = child.SaveData;
                var entered = ProgressJournal.StateOnEntry(child.Scene.Name, child.Scene.Find<WorldContext>()!.OpenCount);
                if (!had.Any(one => (one.State == found || one.State == entered) && one.Past <= 2))
                    throw new InvalidOperationException($"Seed {seed}, kill {kill}: {Describe(had, found)}");
                child.Game.ExpectNoFailures();
            }
            Directory.Delete(folder, true);
        });
    }

    /// <summary>The other process: continues from the last kill, mostly with good moves, sometimes with random taps.</summary>
    [Fact(Explicit = true)]
    public void Child_process_plays_on_from_save_until_killed()
    {
        ChildProcess.ExitWithParent();
        var folder = Environment.GetEnvironmentVariable(Folder) ?? throw new InvalidOperationException($"{Folder} says where to play.");
        var random = new Random(int.Parse(Environment.GetEnvironmentVariable(How)!, CultureInfo.InvariantCulture));
        using var child = ChapterTestData.Beach.Open(folder, fromTitle: true);
        using var notes = new ProgressJournal(child, Notes(folder));
        child.Game.Add(notes);
        var solver = new ChapterSolver(child);
        while (true) solver.PlayWithRandomTaps(random);
    }

    /// <summary>
    /// Two profiles play by turns. The process is killed at different moments of the switch: while the drawer is open, while the screen
    /// closes, when it is covered, and after the switch. In the end the progress of each is reset, which must not change the other.
    /// </summary>
    [Fact]
    public void Process_kill_during_profile_switch_loses_no_coins()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        Dictionary<string, int> expected;
        using (var game = new TestGame(folder, AllContent.Install))
        {
            var parent = new ParentDriver(game);
            game.Load("Title");
            game.Wait(1);
            parent.OpenSettings();
            parent.Add("Bo");
            expected = Coins(game);
        }
        for (var turn = 0; turn < 5; turn++)
        {
            using var process = Start(nameof(Child_process_switches_profile_until_killed), folder, (turn * 50).ToString(CultureInfo.InvariantCulture));
            WaitFor(process, Promise(folder));
            process.Kill();
            process.WaitForExit();
            var played = File.ReadAllText(Promise(folder));
            File.Delete(Promise(folder));
            expected[played]++;
            using var game = new TestGame(folder, AllContent.Install);
            Assert.Equal(expected, Coins(game));
        }
        Assert.DoesNotContain(0, expected.Values);
        ResetProgress(folder, expected);
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The other process: collects a coin, goes home, switches profiles, plays the given number of frames and reports which profile has got
    /// the coin.
    /// </summary>
    [Fact(Explicit = true)]
    public void Child_process_switches_profile_until_killed()
    {
        ChildProcess.ExitWithParent();
        var folder = Environment.GetEnvironmentVariable(Folder) ?? throw new InvalidOperationException($"{Folder} says where to play.");
        using var child = new BeachPlayer(folder, fromTitle: true);
        var parent = new ParentDriver(child.Game);
        var (own, other) = (parent.Children.Current!, parent.Children.First(one => !one.Equals(parent.Children.Current)));
        child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("coin"), 1));
        child.ReturnToTitle();
        child.Game.Wait(0.5);
        // A player needs longer to open the drawer than the disk needs to save.
        Assert.True(child.Game.Game.Data.Flush());
        child.Game.Tap("who plays");
        child.Game.Wait(0.6);
        child.Game.Tap($"child {other.Id}");
        var frames = int.Parse(Environment.GetEnvironmentVariable(How)!, CultureInfo.InvariantCulture);
        child.Game.Step(frames);
        // The disk needs real time: after so many frames the switch must have been saved.
        if (frames >= 150) Thread.Sleep(1000);
        File.WriteAllText(folder + ".new", own.Id);
        File.Move(folder + ".new", Promise(folder));
        for (var i = 0; i < 1000; i++)
        {
            child.Game.Step();
            Thread.Sleep(2);
        }
    }

    private static void ResetProgress(string folder, Dictionary<string, int> expected)
    {
        using var game = new TestGame(folder, AllContent.Install);
        var parent = new ParentDriver(game);
        game.Load("Title");
        game.Wait(1);
        foreach (var child in parent.Children.ToArray())
        {
            var other = parent.Children.Single(one => !one.Equals(child)).Id;
            var before = File.ReadAllBytes(FileOf(other));
            parent.OpenSettings();
            parent.Tap($"child {child.Id}");
            parent.Tap("reset-progress");
            parent.Tap("reset-progress");
            Assert.Equal(0, Coins(game)[child.Id]);
            parent.Tap("Pebblecap.Ok");
            game.WaitForExternal(() => game.Game.Scenes.Active is not null && game.Game.Scenes.PersistentScene.Find<TransitionScreen>() is null);
            game.Wait(2);
            Assert.True(game.Game.Data.Flush());
            Assert.Equal(before, File.ReadAllBytes(FileOf(other)));
            parent.CloseSheets();
            expected[child.Id] = 0;
            Assert.Equal(expected, Coins(game));
        }
        game.ExpectNoFailures();

        string FileOf(string id) => Path.Combine(folder, "data", $"profile_{id}.json");
    }

    private static Dictionary<string, int> Coins(TestGame game)
    {
        var files = game.Game.Services.Get<ProfileFiles>();
        return game.Game.Services.Get<IProfileManager>().ToDictionary(child => child.Id, child => files.Use(child, file => file.Progress.Status.Coins));
    }

    private static string PlayAndKill(ChapterTestData book, string folder, Range boards)
    {
        using var process = Start(
            nameof(Child_process_plays_given_boards_until_killed), folder, string.Join(' ', Enumerable.Range(0, book.Boards.Count).Take(boards)), book.Chapter);
        WaitFor(process, Promise(folder));
        process.Kill();
        process.WaitForExit();
        var promised = File.ReadAllText(Promise(folder));
        File.Delete(Promise(folder));
        return promised;
    }

    private static IReadOnlyList<(string State, double Past)> PlayOnAndKill(string folder, int seed, int milliseconds)
    {
        using var process = Start(nameof(Child_process_plays_on_from_save_until_killed), folder, seed.ToString(CultureInfo.InvariantCulture));
        WaitFor(process, Notes(folder));
        if (process.WaitForExit(milliseconds))
            throw new InvalidOperationException($"The game ended by itself:\n{process.StandardOutput.ReadToEnd()}");
        process.Kill();
        process.WaitForExit();
        var had = ProgressJournal.Read(Notes(folder));
        File.Delete(Notes(folder));
        return had;
    }

    /// <summary>
    /// Describes what is missing: compares with the state that followed the found one, or else with the most similar state.
    /// </summary>
    private static string Describe(IReadOnlyList<(string State, double Past)> had, string found)
    {
        var there = found.Split('\n');
        var next = had.Select(one => one.State).ToList().LastIndexOf(found) + 1;
        var expected = next > 0 ? had[next].State : had.Select(one => one.State).MinBy(state => state.Split('\n').Except(there).Count())!;
        var missing = expected.Split('\n').Except(there).ToArray();
        var guids = missing.Select(line => line.Split(':')[0]).ToHashSet();
        return $"""
            {(next > 0 ? $"{had[next - 1].Past} s before its end" : "Once")} the child had
            {string.Join('\n', missing)}
            but there is
            {string.Join('\n', there.Where(line => guids.Contains(line.Split(':')[0])))}
            """;
    }

    private static Process Start(string method, string folder, string how, string chapter = "") =>
        OwnProcess.Start(method, typeof(KillTests), (Folder, folder), (How, how), (Where, chapter));

    private static void WaitFor(Process process, string file)
    {
        var start = Stopwatch.GetTimestamp();
        while (!File.Exists(file))
        {
            if (process.HasExited) throw new InvalidOperationException($"The game ended by itself:\n{process.StandardOutput.ReadToEnd()}");
            if (Stopwatch.GetElapsedTime(start) > WaitTimeout)
            {
                process.Kill();
                throw new TimeoutException($"After {WaitTimeout} the game had still not written {file}:\n{process.StandardOutput.ReadToEnd()}");
            }
            Thread.Sleep(10);
        }
    }

    private static string Promise(string folder) => folder + ".promise";

    private static string Notes(string folder) => folder + ".notes";
}
