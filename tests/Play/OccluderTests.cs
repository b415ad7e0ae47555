using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class OccluderTests : SceneTemplate
{
    public override void Install(Container services)
    {
        BoardServices.Install(services);
        CameraSystem.Install(services);
    }

    public override void Build(Scene scene)
    {
        var plan = new BoardLegend().Ground('.', "beach/sand").Thing('K', "Leader").Thing('|', "beach/palm-1")
            .Read("Beach", "......\n.K....\n...|..") with
        { Rules = "World" };
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(BoardCameras.Around(plan.Navigation));
        scene.Add(new Thing("Around", new Surroundings("beach")));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plan)) scene.Add(board);
    }

    [Fact]
    public void TheKingIsSeenThroughThePalmThatHidesHim()
    {
        using var game = new TestGame(AllContent.Install);
        var scene = game.Load(this);
        var palm = scene.Find<BoardObjectOccluder>()!.Thing.Get<BoardObjectRenderer>();
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        game.Wait(0.8);
        Assert.Equal(1, palm.Alpha);
        Walk(2, 1);
        Walk(3, 1);
        game.Save("behind-a-palm");
        Assert.Equal(0.3f, palm.Alpha, 0.01f);
        Walk(2, 1);
        Walk(1, 1);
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
