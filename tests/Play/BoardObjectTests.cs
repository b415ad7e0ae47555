using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Drawing order, opacity, walls, idle animations and particles of objects on boards.</summary>
public sealed class BoardObjectTests : SceneTemplate, IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private float height;

    public void Dispose() => game.Dispose();

    public override void Install(Container services) => BoardServices.Install(services);

    public override void Build(Scene scene)
    {
        var legend = new BoardLegend().Ground('.', "beach/sand").Object('p', "white p").Object('#', "beach/wall");
        var (near, far) = (legend.Read("Near", "p.p.\n.###"), legend.Read("Far", "....", new Cell(0, 3)));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, near, far))
        {
            board.Elevation = board.Name == "Far" ? height : 0;
            scene.Add(board);
        }
    }

    [Fact]
    public void Piece_opacity_is_multiplied_by_that_of_its_board()
    {
        var (near, far) = Load();
        var pawn = near.Pieces[0];
        var body = pawn.GameObject.Get<BoardObjectRenderer>();
        game.RunOnMainThread(() => (near.Renderer!.Alpha, body.Alpha) = (0.5f, 0.6f));
        Assert.All(body.Visuals, visual => Assert.Equal(0.3f, visual.Opacity, 0.001f));
        game.RunOnMainThread(() =>
        {
            near.RemovePiece(pawn);
            far.AddPiece(pawn);
        });
        Assert.All(body.Visuals, visual => Assert.Equal(0.6f, visual.Opacity, 0.001f));
        game.RunOnMainThread(() => body.Alpha = 1);
        game.RunOnMainThread(() =>
        {
            far.RemovePiece(pawn);
            near.AddPiece(pawn);
        });
        Assert.All(body.Visuals, visual => Assert.Equal(0.5f, visual.Opacity, 0.001f));
        game.RunOnMainThread(() =>
        {
            near.RemovePiece(pawn);
            far.AddPiece(pawn);
        });
        Assert.All(body.Visuals, visual => Assert.Equal(1, visual.Opacity));
        game.ExpectNoFailures();
    }

    /// <summary>The player's piece dips its toe into the water on both sides, the second time before it stands upright again.</summary>
    [Fact]
    public void Piece_stands_on_its_cell_after_dipping_into_two_waters()
    {
        var legend = new BoardLegend().Ground('.', "meadow/grass").Object('K', "Leader").Object('w', "meadow/cold-water");
        var scene = game.Load(new BoardScene(legend.Read("Bank", "wKw") with { Rules = "World" }));
        game.Wait(1);
        var body = scene.Find<BoardPiecePlayer>()!.BoardPiece.Animator!.GameObject;
        var place = body.Position;
        game.Tap(new Cell(0, 0));
        game.Wait(0.15);
        Assert.NotEqual(place, body.Position);
        game.Tap(new Cell(2, 0));
        game.Wait(1);
        Assert.Equal(place, body.Position);
        game.ExpectNoFailures();
    }

    /// <summary>Each height has its own range of sorting orders.</summary>
    [Theory]
    [InlineData(2.7f, 2000)]
    [InlineData(-0.5f, 0)]
    [InlineData(-1.2f, -1000)]
    [InlineData(float.PositiveInfinity, 0)]
    public void Piece_on_higher_board_is_drawn_in_front(float z, int order)
    {
        height = z;
        var (near, far) = Load();
        var pawn = near.Pieces[0];
        game.RunOnMainThread(() =>
        {
            near.RemovePiece(pawn);
            far.AddPiece(pawn);
        });
        var visuals = pawn.GameObject.Get<BoardObjectRenderer>().Visuals;
        Assert.Equal([order - 1, order], visuals.Select(visual => visual.Order));
        Assert.Equal(order - 60, far.Renderer!.GetLayerRenderer("Ground")!.Map.Order);
    }

    [Fact]
    public void Walls_get_closed_ends_where_neighbour_is_removed()
    {
        var (near, _) = Load();
        Assert.Equal(["0100", "1100", "1000"], Walls());
        game.RunOnMainThread(() =>
        {
            var middle = near.GetPieces(new Cell(2, 0)).Single();
            near.RemovePiece(middle);
            middle.GameObject.Destroy();
        });
        Assert.Equal(["0000", "0000"], Walls());

        string[] Walls() => [.. near.GameObject.AllBelow<BoardSpriteRenderer>().OrderBy(wall => wall.GameObject.Position.X)
            .Select(wall => wall.Body.Picture!.Name[^4..])];
    }

    [Fact]
    public void Idle_animations_of_pieces_have_different_offsets()
    {
        var (near, _) = Load();
        var offsets = near.GameObject.AllBelow<Animator>().Select(animator => animator.CycleOffset).ToArray();
        Assert.Equal(2, offsets.Distinct().Count());
        Assert.All(offsets, offset => Assert.InRange(offset, 0, 1));
    }

    [Theory]
    [InlineData(0, true, true)]
    [InlineData(1, true, false)]
    [InlineData(1, false, false)]
    public void Particles_pause_or_stop_when_culled(float radius, bool stops, bool alwaysPlays)
    {
        var (near, _) = Load();
        var fireflies = new Particles("effects/spark") { Rate = 20, Life = 0.5f };
        var camera = game.Add(new GameObject("Camera", new Camera()));
        var renderer = new BoardParticleSystemRenderer { CullingRadius = radius, CullingStop = stops };
        game.RunOnMainThread(() => near.GameObject.Add(new GameObject("Fireflies", fireflies, renderer)));
        game.Wait(1);
        Assert.True(fireflies.IsPlaying);
        camera.Position = new(30, 0);
        game.Wait(1);
        Assert.Equal((alwaysPlays, !stops && !alwaysPlays), (fireflies.IsPlaying, fireflies.IsPaused));
        camera.Position = default;
        game.Wait(1);
        Assert.True(fireflies.IsPlaying);
        game.ExpectNoFailures();
    }

    private (Board Near, Board Far) Load()
    {
        var scene = game.Load(this);
        game.Step(2);
        var boards = scene.All<Board>().ToArray();
        return (boards[0], boards[1]);
    }
}
