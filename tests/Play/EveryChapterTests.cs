using System.Numerics;

namespace Pawnhollow.Tests;

/// <summary>What has to be true of each chapter.</summary>
public sealed class EveryChapterTests
{
    private const int MostTouches = 300;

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
            game.Until(() => (place = next.Find()) is not null || IsDone(), 30, $"a hint at {child.Leader.Cell}");
            if (place is { } touched) game.TapWorld(touched);
            game.Wait(0.1);
        }
        game.ExpectNoFailures();

        bool IsDone() => child.Leader.Cell == book.GoalCell && Array.TrueForAll(battles, battle => battle.IsWon);
    }
}
