using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>What has to be true of each chapter.</summary>
public sealed class EveryChapterTests
{
    private const int MostTouches = 300;

    [Theory]
    [MemberData(nameof(Guidebook.Names), MemberType = typeof(Guidebook))]
    public void TheShortestWaysLeadOverAllBoards(string chapter)
    {
        var book = Guidebook.All[chapter];
        using var child = book.Open();
        for (var board = 1; board <= book.Boards.Count; board++)
        {
            // Whoever comes to another board can go on at once.
            Assert.True(child.LastWait <= 1.5, $"The way to board {board} ended with a wait of {child.LastWait:0.0} s.");
            child.Game.Wait(1);
            child.Game.Save($"{chapter}-{board}");
            book.Boards[board - 1](child);
        }
        child.Game.Until(() => child.Scene.Find<WonScreen>()!.IsOpen, 8, "a celebration of the end");
        child.Game.Wait(3);
        child.Game.Save($"{chapter}-end");
        child.EndCelebration();
        child.Game.ExpectNoFailures();
    }

    [Theory]
    [MemberData(nameof(Guidebook.Names), MemberType = typeof(Guidebook))]
    public void WhoeverOnlyTouchesWhatTheHandShowsGetsToTheEnd(string chapter)
    {
        var book = Guidebook.All[chapter];
        using var child = book.Open();
        var game = child.Game;
        var next = game.Game.Scenes.All<WhatNext>().Single();
        var battles = child.Scene.All<BattleRuler>(asleepToo: true).ToArray();
        for (var touches = 0; !IsDone(); touches++)
        {
            Assert.True(touches < MostTouches, $"After {touches} touches the piece is at {child.Leader.Cell}.");
            child.EndCelebration();
            Vector2? place = null;
            game.Until(() => (place = next.Find()) is not null || child.IsSomethingOpen || IsDone(), 30, $"a hint at {child.Leader.Cell}");
            if (place is { } touched) game.TapWorld(touched);
            game.Wait(0.1);
        }
        game.ExpectNoFailures();

        bool IsDone() => book.IsGoal(child.Leader.Cell) && Array.TrueForAll(battles, battle => battle.IsWon);
    }
}
