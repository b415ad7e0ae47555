using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>
/// Plays in a process of its own and kills it, as an empty battery does. Two seconds after a child has achieved something, that must
/// be there at the next start.
/// </summary>
public sealed class KillTests
{
    private const string Folder = "PAWNHOLLOW_PLAYS_IN";
    private const string How = "PAWNHOLLOW_PLAYS_HOW";

    /// <summary>The boards after which the short form kills: something found, something bought, a battle won.</summary>
    private static readonly int[] Kills = [1, 5, 8];

    [Fact]
    public void NothingIsLostWhenTheProcessIsKilledOnAnyBoard()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var played = 0;
        foreach (var board in LongRun.IsWanted ? Enumerable.Range(1, BeachPlayer.Boards.Count) : Kills)
        {
            var promised = PlayAndKill(folder, played..board);
            played = board;
            using var child = new BeachPlayer(folder);
            Assert.Equal(promised, child.Everything);
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    /// <summary>The other process plays some boards, lets two seconds pass, tells what it has and waits for its end.</summary>
    [Fact(Explicit = true)]
    public void Play()
    {
        var folder = Environment.GetEnvironmentVariable(Folder) ?? throw new InvalidOperationException($"{Folder} says where to play.");
        using var child = new BeachPlayer(folder);
        foreach (var board in Environment.GetEnvironmentVariable(How)!.Split(' '))
            BeachPlayer.Boards[int.Parse(board, CultureInfo.InvariantCulture)](child);
        for (var i = 0; i < 120; i++)
        {
            child.Game.Step();
            // The disk needs time of the wall clock.
            Thread.Sleep(LongRun.IsWanted ? 16 : 2);
        }
        File.WriteAllText(folder + ".new", child.Everything);
        File.Move(folder + ".new", Promise(folder));
        Thread.Sleep(Timeout.Infinite);
    }

    /// <summary>Not only when something has just been achieved, but in the middle of a step, a fight or a celebration.</summary>
    [Fact]
    public void NothingOlderThanTwoSecondsIsLostWhereverTheProcessIsKilled()
    {
        var (games, kills, longest) = LongRun.IsWanted ? (16, 25, 12_000) : (1, 1, 3000);
        Parallel.For(LongRun.FirstSeed, LongRun.FirstSeed + games, new ParallelOptions { MaxDegreeOfParallelism = 4 }, seed =>
        {
            var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
            var random = new Random(seed);
            for (var kill = 0; kill < kills; kill++)
            {
                var promised = PlayOnAndKill(folder, random.Next(), random.Next(200, longest));
                using var child = new BeachPlayer(folder);
                if (!promised.Contains(child.Everything))
                    throw new InvalidOperationException($"Seed {seed}, kill {kill}: {Tell(promised, child.Everything)}");
                child.Game.ExpectNoFailures();
            }
            Directory.Delete(folder, true);
        });
    }

    /// <summary>The other process plays on from where the last one was killed, mostly well, and sometimes wildly.</summary>
    [Fact(Explicit = true)]
    public void PlayOn()
    {
        var folder = Environment.GetEnvironmentVariable(Folder) ?? throw new InvalidOperationException($"{Folder} says where to play.");
        var random = new Random(int.Parse(Environment.GetEnvironmentVariable(How)!, CultureInfo.InvariantCulture));
        using var child = new BeachPlayer(folder);
        using var notes = new Ledger(child, Notes(folder));
        child.Game.Add(notes);
        var guide = new ChapterGuide(child, Guidebook.Beach);
        while (true)
        {
            guide.Play(random.Next(1, 9));
            for (var i = random.Next(8); i > 0; i--) child.TapWildly(random);
        }
    }

    private static string PlayAndKill(string folder, Range boards)
    {
        using var process = Start(nameof(Play), folder, string.Join(' ', Enumerable.Range(0, BeachPlayer.Boards.Count).Take(boards)));
        WaitFor(process, Promise(folder));
        process.Kill();
        process.WaitForExit();
        var promised = File.ReadAllText(Promise(folder));
        File.Delete(Promise(folder));
        return promised;
    }

    private static IReadOnlyList<string> PlayOnAndKill(string folder, int seed, int milliseconds)
    {
        using var process = Start(nameof(PlayOn), folder, seed.ToString(CultureInfo.InvariantCulture));
        WaitFor(process, Notes(folder));
        if (process.WaitForExit(milliseconds))
            throw new InvalidOperationException($"The game ended by itself:\n{process.StandardOutput.ReadToEnd()}");
        process.Kill();
        process.WaitForExit();
        var promised = Ledger.Read(Notes(folder), 2);
        File.Delete(Notes(folder));
        return promised;
    }

    /// <summary>How what is there differs from the most similar of all that could be.</summary>
    private static string Tell(IEnumerable<string> promised, string found)
    {
        var there = found.Split('\n');
        var missing = promised.Select(state => state.Split('\n').Except(there).ToArray()).MinBy(lines => lines.Length)!;
        var guids = missing.Select(line => line.Split(':')[0]).ToHashSet();
        return $"expected\n{string.Join('\n', missing)}\nbut found\n{string.Join('\n', there.Where(line => guids.Contains(line.Split(':')[0])))}";
    }

    private static Process Start(string method, string folder, string how) => Process.Start(
        new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Play"),
            ["-explicit", "only", "-method", $"{typeof(KillTests).FullName}.{method}"])
        {
            RedirectStandardOutput = true,
            Environment = { [Folder] = folder, [How] = how },
        })!;

    private static void WaitFor(Process process, string file)
    {
        while (!File.Exists(file))
        {
            if (process.HasExited) throw new InvalidOperationException($"The game ended by itself:\n{process.StandardOutput.ReadToEnd()}");
            Thread.Sleep(10);
        }
    }

    private static string Promise(string folder) => folder + ".promise";

    private static string Notes(string folder) => folder + ".notes";
}
