using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>The last chapter, from the drawbridge to the end of the story.</summary>
public sealed class CastleTests
{
    [Fact]
    public void WhoeverKnowsTheWayPlaysToTheEndByTapsAlone()
    {
        using var child = new CastlePlayer();
        foreach (var board in CastlePlayer.Boards) board(child);
        // The film begins by itself, and a touch anywhere brings the flower.
        var game = child.Game;
        var screens = child.Scene.Services.Get<Screens>();
        game.Until(() => screens.Open is [FilmSheet], 15);
        game.Wait(1);
        game.Tap(new Vector2(300, 300));
        game.Wait(0.6);
        game.Tap("go on");
        game.Until(() => child.Scene.Find<BoardTrail>()!.IsSeenFromAfar, 5);
        Assert.Equal((2, 1), (child.Count("crown"), child.Scene.Find<Fortress>()!.WonCount));
        game.ExpectNoFailures();
    }

    /// <summary>Closed after each board, the game goes on there as if nothing had been.</summary>
    [Fact]
    public void AfterEachRestartTheWayGoesOn()
    {
        var folder = Directory.CreateTempSubdirectory("castle-").FullName;
        try
        {
            foreach (var (number, board) in CastlePlayer.Boards.Index())
            {
                using var child = new CastlePlayer(folder);
                try
                {
                    board(child);
                    child.Game.ExpectNoFailures();
                }
                catch (Exception exception)
                {
                    child.Game.Save($"castle-restart-{number + 1}");
                    throw new InvalidOperationException($"Board {number + 1}: {exception.Message}", exception);
                }
            }
            using var last = new CastlePlayer(folder);
            Assert.True(last.IsStoryOver);
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public void WhoeverOnlyTouchesWhatTheHandShowsGetsToTheEnd()
    {
        using var child = new CastlePlayer();
        child.FollowTheHand();
        child.Game.ExpectNoFailures();
    }

    [Fact]
    public void WhateverOneTapsTheHandStillLeadsToTheEnd()
    {
        var (games, taps) = LongRun.IsWanted ? (20, 1000) : (2, 100);
        for (var seed = LongRun.FirstSeed; seed < LongRun.FirstSeed + games; seed++)
        {
            var random = new Random(seed);
            using var child = new CastlePlayer();
            try
            {
                // Each of them goes wild somewhere else.
                foreach (var board in CastlePlayer.Boards.Take(random.Next(CastlePlayer.Boards.Count))) board(child);
                for (var i = 0; i < taps; i++) child.TapWildly(random);
                child.Game.Game.Display.Resize(1280, 720);
                child.ComeBack();
                child.FollowTheHand();
                child.Game.ExpectNoFailures();
            }
            catch (Exception exception)
            {
                child.Game.Save($"castle-random-{seed}");
                throw new InvalidOperationException($"Seed {seed}: {exception.Message}\n{string.Join('\n', child.Game.Failures)}", exception);
            }
        }
    }
}
