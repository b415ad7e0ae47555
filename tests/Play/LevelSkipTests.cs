using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Testers can skip to any board, with the state of a player who has finished all boards before it.</summary>
[SlowTest]
public sealed class LevelSkipTests
{
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Board_opened_by_LevelSkip_can_be_finished(string chapter)
    {
        var book = ChapterTestData.All[chapter];
        using var child = new ChapterDriver(nameof(BeachChapter), BeachPlayer.Rows);
        var (world, chunk) = child.Game.Game.Services.Get<WorldSettings>().Find(chapter)!.Value;
        var levelSkip = child.Game.Game.Services.Create<LevelSkip>();
        for (var board = LongTests.IsWanted ? 0 : 1; board < book.Boards.Count - 1; board += LongTests.IsWanted ? 1 : 3)
        {
            child.Game.RunOnMainThread(() => _ = levelSkip.GoTo(world, chunk, board));
            child.Game.WaitForExternal(() => child.Game.Game.Scenes.Active != child.Scene);
            child.ContinueInChapter(chapter, book.Rows);
            child.Game.Wait(1);
            var sequence = child.Scene.Services.Get<BoardSequence>();
            Assert.Equal(board, sequence.CurrentIndex);
            var solver = new ChapterSolver(child);
            for (var steps = 0; sequence.CurrentIndex <= board; steps++)
            {
                Assert.InRange(steps, 0, 80);
                solver.Play(1);
            }
            Assert.Equal(board + 1, sequence.CurrentIndex);
        }
        child.Game.ExpectNoFailures();
    }

    /// <summary>The short form opens only the last board of the story, which needs the rewards of all others.</summary>
    [Fact]
    public void LevelSkip_opens_every_board()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load(nameof(Title));
        var world = game.Game.Services.Get<WorldSettings>().StartWorld;
        var levelSkip = game.Game.Services.Create<LevelSkip>();
        for (var chunk = LongTests.IsWanted ? 0 : world.Chunks.Count - 1; chunk < world.Chunks.Count; chunk++)
        {
            var source = (IBoardPreviewSource)game.Game.Content.Get<SceneTemplate>(world.Chunks[chunk].Scene.ToString());
            var count = source.ReadPlans(game.Game.Settings.AssetsFolder)[0].SubBoards.Count;
            for (var board = LongTests.IsWanted ? 0 : count - 1; board < count; board++)
            {
                Scenes.SceneAsyncOperation? operation = null;
                game.RunOnMainThread(() => operation = levelSkip.GoTo(world, chunk, board));
                game.WaitForExternal(() => operation!.IsDone || operation.Failure is not null);
                game.WaitForExternal(() => game.Game.Scenes.PersistentScene.Find<Scenes.TransitionScreen>() is null);
                game.Wait(2.5);
                var scene = game.Game.Scenes.Active!;
                game.SavePicture($"shortcut-{chunk}-{board:00}");
                Assert.Equal((world.Chunks[chunk].Scene.ToString(), board), (scene.Name, scene.Services.Get<BoardSequence>().CurrentIndex));
                Assert.True(scene.Find<HintFinder>() is { IsExploring: true } or { IsInBattle: true });
                game.ExpectNoFailures();
            }
        }
    }
}
