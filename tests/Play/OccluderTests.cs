using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class OccluderTests
{
    [Fact]
    public void Palm_turns_transparent_while_it_hides_object()
    {
        using var game = new TestGame(AllContent.Install);
        var legend = new BoardLegend().Ground('.', "beach/sand").Object('K', "Leader").Object('|', "beach/palm-1");
        var scene = game.Load(new BoardScene(legend.Read("Beach", "......\n.K....\n...|..") with { Rules = "World" }));
        var palm = scene.Find<BoardObjectOccluder>()!.GameObject.Get<BoardObjectRenderer>();
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        game.Wait(0.8);
        Assert.Equal(1, palm.Alpha);
        Walk(2, 1);
        Walk(3, 1);
        game.SavePicture("behind-a-palm");
        Assert.Equal(0.3f, palm.Alpha, 0.01f);
        // The palm stays transparent as long as it hides another object.
        var board = scene.Find<BoardOccluder>()!;
        var friend = new GameObject("Friend") { Position = king.GameObject.WorldPosition };
        game.RunOnMainThread(() =>
        {
            scene.Add(friend);
            board.AddOccludee(friend);
        });
        Walk(2, 1);
        Walk(1, 1);
        Assert.Equal(0.3f, palm.Alpha, 0.01f);
        game.RunOnMainThread(() => board.RemoveOccludee(friend));
        game.Wait(1);
        Assert.Equal(1, palm.Alpha, 0.01f);
        game.ExpectNoFailures();

        void Walk(int x, int y)
        {
            game.Tap(new Cell(x, y));
            game.Until(() => king.Cell == new Cell(x, y));
            game.Wait(1);
        }
    }
}
