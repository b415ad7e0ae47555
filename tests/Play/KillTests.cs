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
    private const string Boards = "PAWNHOLLOW_PLAYS_BOARDS";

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
        foreach (var board in Environment.GetEnvironmentVariable(Boards)!.Split(' '))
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

    private static string PlayAndKill(string folder, Range boards)
    {
        using var process = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Play"),
            ["-explicit", "only", "-method", $"{typeof(KillTests).FullName}.{nameof(Play)}"])
        {
            RedirectStandardOutput = true,
            Environment = { [Folder] = folder, [Boards] = string.Join(' ', Enumerable.Range(0, BeachPlayer.Boards.Count).Take(boards)) },
        })!;
        while (!File.Exists(Promise(folder)))
        {
            if (process.HasExited)
                throw new InvalidOperationException($"On the boards {boards} the game ended by itself:\n{process.StandardOutput.ReadToEnd()}");
            Thread.Sleep(10);
        }
        process.Kill();
        process.WaitForExit();
        var promised = File.ReadAllText(Promise(folder));
        File.Delete(Promise(folder));
        return promised;
    }

    private static string Promise(string folder) => folder + ".promise";
}
