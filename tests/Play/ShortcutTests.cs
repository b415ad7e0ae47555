using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Those who try the game out come to any board as a child would who has done all before it.</summary>
[TakesLong]
public sealed class ShortcutTests
{
    [Theory]
    [MemberData(nameof(Guidebook.Names), MemberType = typeof(Guidebook))]
    public void FromAnyBoardTheWayLeadsOn(string chapter)
    {
        var book = Guidebook.All[chapter];
        using var child = new ChapterPlayer(nameof(BeachChapter), BeachPlayer.Rows);
        var (world, chunk) = child.Game.Game.Services.Get<WorldSettings>().Find(chapter)!.Value;
        var shortcut = child.Game.Game.Services.Create<Shortcut>();
        for (var board = LongRun.IsWanted ? 0 : 1; board < book.Boards.Count - 1; board += LongRun.IsWanted ? 1 : 3)
        {
            child.Game.Do(() => _ = shortcut.GoTo(world, chunk, board));
            child.Game.UntilOutside(() => child.Game.Game.Scenes.Active != child.Scene);
            child.GoOn(chapter, book.Rows);
            child.Game.Wait(1);
            var trail = child.Scene.Services.Get<BoardTrail>();
            Assert.Equal(board, trail.Number);
            var guide = new ChapterGuide(child);
            for (var steps = 0; trail.Number <= board; steps++)
            {
                Assert.InRange(steps, 0, 80);
                guide.Play(1);
            }
            Assert.Equal(board + 1, trail.Number);
        }
        child.Game.ExpectNoFailures();
    }

    /// <summary>Also those of chapters that no test can play yet. The last ones need all that all others give.</summary>
    [Fact]
    public void EveryBoardIsReached()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load(nameof(Title));
        var world = game.Game.Services.Get<WorldSettings>().StartWorld;
        var shortcut = game.Game.Services.Create<Shortcut>();
        for (var chunk = LongRun.IsWanted ? 0 : world.Chunks.Count - 1; chunk < world.Chunks.Count; chunk++)
        {
            var guide = (IBoardGuide)game.Game.Content.Get<SceneTemplate>(world.Chunks[chunk].Scene.ToString());
            var count = guide.ReadPlans(game.Game.Settings.AssetsFolder)[0].SubBoards.Count;
            for (var board = LongRun.IsWanted ? 0 : count - 1; board < count; board++)
            {
                Scenes.SceneAsyncOperation? operation = null;
                game.Do(() => operation = shortcut.GoTo(world, chunk, board));
                game.UntilOutside(() => operation!.IsDone || operation.Failure is not null);
                game.UntilOutside(() => game.Game.Scenes.Home.Find<Scenes.TransitionScreen>() is null);
                game.Wait(2.5);
                var scene = game.Game.Scenes.Active!;
                game.Save($"shortcut-{chunk}-{board:00}");
                Assert.Equal((world.Chunks[chunk].Scene.ToString(), board), (scene.Name, scene.Services.Get<BoardTrail>().Number));
                Assert.True(scene.Find<WhatNext>() is { IsOnWay: true } or { IsFighting: true });
                game.ExpectNoFailures();
            }
        }
    }
}
