using System.Diagnostics;
using System.Runtime;

namespace Pawnhollow.Tests;

/// <summary>Leaving a match stops everything that belongs to it, however and whenever that happens.</summary>
[ExclusiveWhenLong(nameof(VersusLeavingTests))]
public sealed class VersusLeavingTests
{
    private static readonly string[] Rivals =
        ["rival-pawn", "rival-knight", "rival-bishop", "rival-rook", "rival-queen", "rival-king", "friend"];

    private static readonly string[] Arenas = ["arena-beach", "arena-meadow", "arena-castle", "arena-snow"];

    private readonly Random random = new(LongTests.FirstSeed + 1);

    /// <summary>Leaves a thousand times with PAWNHOLLOW_LONG=1, which takes some minutes.</summary>
    [Fact]
    public void Leaving_match_at_any_moment_leaves_nothing_running()
    {
        using var player = new MatchPlayer();
        SeeEverybody(player.Game);
        var times = new List<HeapCensus>();
        var rounds = LongTests.IsWanted ? 10 : 5;
        for (var round = 0; round < rounds; round++)
        {
            for (var left = 0; left < (LongTests.IsWanted ? 100 : 3);)
            {
                if (LeavesAfterSomething(player.Game)) left++;
            }
            GoHome(player.Game);
            // The search of the computer player must have ended after this time.
            Thread.Sleep(100);
            if (LongTests.IsWanted)
            {
                if (round > 0) times.Add(new HeapCensus(player.Game.Game));
                Assert.InRange(Busy(), double.MinValue, 0.2);
            }
            player.Game.Load("Versus");
            Assert.Single(player.Game.Game.Scenes.All<MultiplayerController>());
        }
        // A few rounds may still fill caches with pictures and sounds that are used for the first time.
        if (LongTests.IsWanted) Assert.Equal("", string.Join('\n', HeapCensus.Growing(times)));
    }

    /// <summary>Shows all rivals and arenas once, because their pictures are cached on purpose.</summary>
    private static void SeeEverybody(TestGame game)
    {
        for (var i = 0; i < Rivals.Length; i++)
        {
            game.Tap(Arenas[i % Arenas.Length]);
            game.Tap(Rivals[i]);
            game.Wait(0.5);
            Tapped(game, "swap");
            game.Wait(0.5);
            game.Tap("start");
            game.Wait(2);
            game.Tap("menu");
            game.Wait(0.6);
            game.Tap("choose");
            game.Wait(0.5);
            game.Tap("choose");
            game.Wait(1);
        }
    }

    /// <summary>CPU load while the game stands still, as a share of one core and without JIT compilation.</summary>
    private static double Busy()
    {
        using var process = Process.GetCurrentProcess();
        var (before, compiled, watch) = (process.TotalProcessorTime, JitInfo.GetCompilationTime(), Stopwatch.StartNew());
        Thread.Sleep(500);
        process.Refresh();
        return (process.TotalProcessorTime - before - (JitInfo.GetCompilationTime() - compiled)) / watch.Elapsed;
    }

    /// <summary>Makes random taps. Returns whether they have ended the previous match.</summary>
    private bool LeavesAfterSomething(TestGame game)
    {
        game.Step(random.Next(1, 90));
        if (Tapped(game, "start") || game.Game.Input.Find("menu") is null) return false;
        var match = game.Game.Scenes.All<MultiplayerController>().Single();
        var board = match.Board;
        if (board is not null && random.Next(2) == 0)
        {
            // A move, if it is a human player's turn.
            game.Tap(new Cell(random.Next(8), 1));
            game.Step(random.Next(1, 20));
            game.Tap(new Cell(random.Next(8), random.Next(2, 4)));
            return false;
        }
        game.Tap("menu");
        game.Wait(0.6);
        var way = (string[])["retry", "choose", "home", "go on"];
        var wish = way[random.Next(way.Length)];
        if (!Tapped(game, wish)) return false;
        game.Step(random.Next(30, 45));
        Tapped(game, wish);
        game.Step(random.Next(1, 30));
        if (wish == "home")
        {
            game.WaitForExternal(() => game.Game.Scenes.Active!.Name == "Title");
            game.Load("Versus");
        }
        if (game.Game.Input.Find("start") is null) return board is not null && match.Board != board;
        Tapped(game, Rivals[random.Next(Rivals.Length)]);
        Tapped(game, Arenas[random.Next(Arenas.Length)]);
        if (random.Next(2) == 0) Tapped(game, "swap");
        return true;
    }

    private static bool Tapped(TestGame game, string name)
    {
        if (game.Game.Input.Find(name) is null) return false;
        game.Tap(name);
        return true;
    }

    private static void GoHome(TestGame game)
    {
        game.Load("Title");
        game.Wait(1);
    }
}
