using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Board features of the Shelf project, which the shipped boards do not use.</summary>
public sealed class BoardShelfTests : IDisposable
{
    private static readonly BoardDefinition Plan = BoardGame.Read("#..n/K.r.", "none")
        .With(BoardGame.Read("..", "", "Cave", new Cell(4, 0)))
        .With(BoardGame.Read("p.", "none", "Step", new Cell(0, 2)) with { Composite = true });

    private readonly BoardGame game = new(Plan, game => game.Content.Add<RulesTemplate>("none", _ => new GameObject("Rules")));

    public void Dispose()
    {
        game.Game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Board_lists_its_cells_and_composite_sub_boards()
    {
        var (board, cave, step) = (game.Board, game.Find("Cave"), game.Find("Step"));
        Assert.Equal((true, false), (board.IsSubBoardComposite(step), board.IsSubBoardComposite(cave)));
        Assert.Equal([step.Controller!], board.Controller!.SubControllers(includeNonComposite: true));
        Assert.Equal("0,0 0,2 1,0 1,1 1,2 2,0 2,1 3,0 3,1", string.Join(' ', board.GetCells()));
        Assert.Equal([new Cell(3, 0).Centre, new Cell(3, 1).Centre], board.GetCellCenteredPositions(within: Area.Box(1, 9, new(3.5f, 1))));
        game.Game.RunOnMainThread(() => board.SetAlpha(0.5f));
        Assert.Equal((0.5f, 0.5f, 1), (board.Renderer!.Alpha, step.Renderer!.Alpha, cave.Renderer!.Alpha));
    }

    [Fact]
    public void BoardRenderer_finds_objects_and_ground_cells_by_layer()
    {
        var (renderer, step) = (game.Board.Renderer!, game.Find("Step").Renderer!);
        var (rook, pawn) = (Stand(renderer, game.PieceAt(2, 0)), Stand(step, game.PieceAt(0, 2)));
        Assert.Contains(step, renderer.SubBoardRenderers);
        Assert.Equal((true, false), (renderer.ContainsObjectRenderer(rook, BoardLayer.Pieces), renderer.ContainsObjectRenderer(pawn, BoardLayer.Pieces)));
        Assert.Equal(rook, renderer.GetObjectRenderer(new Cell(2, 0).Centre, BoardLayer.Pieces));
        Assert.Null(renderer.GetObjectRenderer(new Cell(0, 2).Centre, BoardLayer.Pieces));
        Assert.Equal(pawn, renderer.GetObjectRenderer(new Cell(0, 2).Centre, BoardLayer.Pieces, includeSubBoards: true));
        Assert.Equal("The layer Roof does not exist in board " + renderer.GameObject.Name,
            Assert.Throws<ArgumentException>(() => renderer.GetObjectRenderers(new BoardLayer("Roof"))).Message);

        Cell[] path = [new(1, 0), new(0, 1)];
        foreach (var cell in path) renderer.GetLayerRenderer("Ground")![cell] = new BoardTile("sand");
        step.GetLayerRenderer("Ground")![new(1, 2)] = new BoardTile("sand");
        Assert.Equal([new(0, 1), new(1, 0)], renderer.GroundCells());
        Assert.Equal([new(1, 0), new(1, 2)], renderer.GroundCells(includeSubBoards: true, Area.Box(1, 9, new(1.5f, 1))));

        BoardObjectRenderer Stand(BoardRenderer on, BoardPiece piece)
        {
            var body = new BoardObjectRenderer();
            game.Game.RunOnMainThread(() => piece.GameObject.Add(body));
            on.AddObjectRenderer(body, BoardLayer.Pieces);
            return body;
        }
    }

    [Fact]
    public void Board_load_restores_removed_piece()
    {
        var (board, before) = (game.Board, game.Board.Obtain());
        var (rook, knight) = (game.PieceAt(2, 0), game.PieceAt(3, 1));
        game.Game.RunOnMainThread(() => board.RemovePiece(rook));
        game.Game.RunOnMainThread(knight.GameObject.Destroy);
        Assert.DoesNotContain(rook, board.GetOperationalPieces(ChessPieces.WhiteTeam).Keys);
        game.Game.RunOnMainThread(() => board.Load(before));
        Assert.Equal(before.Pieces.Except([knight]), board.Pieces);
        // Only the real board includes the cave that the piece can enter.
        Assert.Equal(6, board.GetOperationalPieces(ChessPieces.WhiteTeam)[rook].Count);
        Assert.Equal(4, new BoardSimulator(board).GetOperationalPieces(ChessPieces.WhiteTeam).Single(one => one.Key.Source == rook).Value.Count);
    }

    [Fact]
    public void Board_finds_attackers_after_move()
    {
        var (board, king, rook, knight) = (game.Board, game.PlayerPiece, game.PieceAt(2, 0), game.PieceAt(3, 1));
        Assert.Equal([knight, rook], board.FindAttackersAfter(king, new(1, 0)));
        Assert.Empty(board.FindAttackersAfter(king, rook.Cell));
        // The knight stands between the rook and the king.
        Assert.Empty(board.FindAttackersAfter(knight, new(1, 0), watched: king));
        Assert.Equal(new Cell(0, 0), king.Cell);
    }

    [Fact]
    public void BoardPieceSensor_adds_and_removes_cells()
    {
        var sensor = new BoardPieceSensor { RelativePositions = [new(1, 0)] };
        game.Game.RunOnMainThread(() => game.PlayerPiece.GameObject.Add(sensor));
        sensor.AddSensors(new Cell(2, 1).Centre);
        sensor.AddSensors(new Cell(2, 1).Centre);
        sensor.RemoveSensor(new Cell(1, 0).Centre);
        Assert.Equal([new Cell(2, 1)], sensor.GetCells());
        Assert.True(sensor.IsInSensors(new Cell(2, 1)));
    }

    [Fact]
    public void BoardManager_hands_over_play_until_session_ends()
    {
        var (boards, board, step) = (game.Scene.Services.Create<BoardManager>(), game.Board, game.Find("Step"));
        boards.Add(board);
        boards.Add(step);
        boards.PushBoard(board);
        boards.SetBoard(step);
        Assert.Equal(step, boards.PopBoard());
        // Start a session that the switch below replaces. Its end must not be taken for that of the new session.
        game.Game.RunOnMainThread(() => step.Controller!.LaunchSession());
        Routine play = null!;
        game.Game.RunOnMainThread(() => play = boards.SwitchBoard(step, board));
        game.Game.Wait(0.2);
        Assert.Equal((false, true, true), (board.Controller!.Enabled, step.Controller!.Enabled, play.IsRunning));
        game.Game.RunOnMainThread(() => play = boards.SwitchBoard(board));
        game.Game.Wait(0.2);
        Assert.Equal((true, false, true), (board.Controller.Enabled, step.Controller.Enabled, play.IsRunning));
        game.Game.RunOnMainThread(board.Controller.SetDownPlaySession);
        game.Game.Until(() => !play.IsRunning);
        boards.Remove(step);
        Assert.Null(boards.GetController(step));
    }

    /// <summary>A piece that was captured before does not stop the removal of the others.</summary>
    [Fact]
    public void BoardPieceInteractorDestroyer_removes_linked_pieces()
    {
        var (board, rook, knight, pawn) = (game.Board, game.PieceAt(2, 0), game.PieceAt(3, 1), game.PieceAt(0, 2));
        game.Game.RunOnMainThread(() => rook.GameObject.Add(new BoardPieceInteractorDestroyer { ToDestroy = [knight, pawn] }));
        game.Game.RunOnMainThread(() => board.RemovePiece(knight));
        game.Game.RunToEnd(() => rook.OnEaten(game.PlayerPiece, board));
        Assert.Equal((false, false), (knight.IsAlive, pawn.IsAlive));
        Assert.False(board.ContainsPiece(pawn));
    }

    [Fact]
    public void BoardPieceInteractorDebug_logs_entering_and_leaving()
    {
        game.Game.RunOnMainThread(() => game.PieceAt(2, 0).GameObject.Add(new BoardPieceInteractorDebug { RelativePositions = [new(-1, 0)] }));
        var walks = new BoardPieceInteractorManager(game.Board);
        foreach (var (from, to) in new[] { (0, 1), (1, 0) })
            game.Game.RunToEnd(() => walks.WalkPiece(game.PlayerPiece, new Cell(from, 0), new Cell(to, 0)));
        Assert.Equal(["ENTER AREA", "EXIT AREA"], game.Game.Lines.Select(line => line.Message).Where(line => line.EndsWith("AREA", StringComparison.Ordinal)));
    }

    [Fact]
    public void BehaviorPrisoner_makes_piece_happy_without_moving_it()
    {
        var pawn = game.PieceAt(0, 2);
        game.AddBehaviors(pawn, new BehaviorPrisoner());
        Assert.Empty(game.Game.RunToEnd(() => pawn.Behave(game.Board)));
        Assert.Equal(Mood.Happy, pawn.Mood);
    }

    [Fact]
    public void BoardChessPieceRendererSystem_lists_active_renderers()
    {
        var system = new BoardChessPieceRendererSystem();
        game.Game.Game.Services.Bind(system);
        var rook = game.PieceAt(2, 0).GameObject;
        game.Game.RunOnMainThread(() => rook.Add(new BoardChessPieceRenderer()));
        Assert.Equal(rook, Assert.Single(system.Renderers).Piece.GameObject);
        game.Game.RunOnMainThread(() => rook.Active = false);
        Assert.Empty(system.Renderers);
    }

    [Theory]
    [InlineData(Piece.White | Piece.King, ChessPieceEnum.King)]
    [InlineData(Piece.Black | Piece.King, ChessPieceEnum.King)]
    [InlineData(Piece.Black | Piece.Knight, ChessPieceEnum.Knight)]
    [InlineData(Piece.White | Piece.Pawn, ChessPieceEnum.Pawn)]
    public void ChessPieceEnumConverter_converts_engine_pieces(int piece, ChessPieceEnum expected) =>
        Assert.Equal(expected, ChessPieceEnumConverter.FromPieceBitMask(piece));

    [Fact]
    public void BoardNavigationTile_lists_navigable_cells_around_it()
    {
        var bridge = new BoardNavigationTile("bridge") { PreferredLayers = [BoardLayer.GroundOver] };
        bridge.AddNavigationCell(new(1, -1), true);
        bridge.AddNavigationCell(new(0, 1), false);
        bridge.AddNavigationCell(new(0, 1), true);
        Assert.Equal([new Cell(6, 1)], bridge.GetNavigationCells(new(5, 2), navigable: true));
        bridge.RemoveNavigationCell(new(1, -1));
        Assert.Equal([new NavigationCell(new(0, 1), false)], bridge.NavigationCells);
        Assert.Equal((BoardLayer.GroundOver, null),
            (bridge.GetPreferredLayer(null, new(1)), bridge.GetPreferredLayer(BoardLayer.Pieces, new(1), strict: true)));
    }
}
