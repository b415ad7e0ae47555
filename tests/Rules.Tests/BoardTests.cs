namespace Pawnhollow.Tests;

public sealed class BoardTests
{
    private static readonly BoardLegend Legend = new BoardLegend()
        .Ground('.').Ground('~', walkable: false)
        .Object('a', "Piece").Object('b', "Piece", definition => definition with { Name = "b" });

    [Fact]
    public void Composite_sub_board_shares_cells_and_pieces_with_parent()
    {
        using var game = new TestGame();
        game.Game.Content.Add<ObjectTemplate>("Piece", _ => new GameObject("a", new BoardPiece()));
        var definition = Legend.Read("Beach", "a..~").With(
            Legend.Read("Pier", "b.", new Cell(4, 0)) with { Composite = true },
            Legend.Read("Cave", ".a", new Cell(4, 1)));
        game.Add(new BoardFactory(game.Game.Content).Make(definition)[0]);
        var beach = game.Game.Scenes.PersistentScene.Find<Board>()!;
        var (pier, cave) = (beach.SubBoards[0], beach.SubBoards[1]);

        Assert.Equal([0, 1, 2, 4, 5], beach.Cells.Select(cell => cell.X));
        Assert.Empty(pier.Cells);
        Assert.Equal(["a", "b"], beach.GetPieces().Select(piece => piece.GameObject.Name));
        Assert.Equal(3, beach.GetPieces(includeSubBoards: true).Count);
        Assert.Equal((beach, cave), (pier.PlayBoard, cave.PlayBoard));

        pier.Composite = false;
        Assert.Equal([0, 1, 2], beach.Cells.Select(cell => cell.X));
        Assert.True(pier.ContainsCell(new Cell(4, 0)));
        game.ExpectNoFailures();
    }

    /// <summary>A battle in the path of the rook can be entered, but its pieces can't be captured from outside.</summary>
    [Theory]
    [InlineData("..", "1,0 2,0 3,0 0,1")]
    [InlineData(".p", "1,0 2,0 0,1")]
    [InlineData("p.", "1,0 0,1")]
    public void Rook_can_enter_battle_board_but_not_capture_there(string battle, string expected)
    {
        using var game = new BoardGame(BoardGame.Read("./K.").With(BoardGame.Read(battle, name: "Battle", corner: new Cell(2, 0))));
        game.PlayerPiece.MoveProviders = [ChessRules.Rook];
        Assert.Equal(expected, string.Join(' ', game.PlayerPiece.ComputeMoves(game.Board)));
        game.Find("Battle").Composite = true;
        Assert.Equal(battle != "..",
            game.PlayerPiece.ComputeMoves(game.Board).Any(cell => ChessUtils.FindPrey(game.PlayerPiece, game.Board, cell) is not null));
    }

    [Fact]
    public void RemoveWeakCell_excludes_threatened_cells()
    {
        using var game = new BoardGame(BoardGame.Read("..r/K../.p."));
        game.PlayerPiece.MoveProviders = [new BoardPieceMoveProvider { RelativesPositions = ChessRules.King.RelativesPositions, RemoveWeakCell = true }];
        Assert.Equal("1,1 0,0 1,0", string.Join(' ', game.PlayerPiece.ComputeMoves(game.Board)));
        Assert.Equal(new Cell(0, 1), game.PlayerPiece.Cell);
    }

    /// <summary>A piece that captures the rook ends up next to the king, which can capture it in turn.</summary>
    [Fact]
    public void Piece_with_RemoveWeakCell_still_protects_its_own_side()
    {
        using var game = new BoardGame(BoardGame.Read("kr/K."));
        var king = game.PieceAt(0, 1);
        king.MoveProviders = [new BoardPieceMoveProvider { RelativesPositions = ChessRules.King.RelativesPositions, RemoveWeakCell = true }];
        king.AttackProviders = [];
        Assert.True(king.CanTake(new PieceArrival("k", default, new Cell(1, 1)), game.Board));
        Assert.False(king.CanTake(new PieceArrival("k", default, new Cell(3, 1)), game.Board));
    }

    [Fact]
    public void Tap_reaches_board_that_contains_cell()
    {
        using var game = new BoardGame(BoardGame.Read("K.").With(BoardGame.Read(".", name: "Cave", corner: new Cell(2, 0))));
        var touched = new List<string>();
        foreach (var board in game.Scene.All<Board>())
            board.CellTouched += touch => touched.Add($"{board.GameObject.Name} {Cell.At(touch.Point)}");
        game.Game.RunOnMainThread(() => game.Scene.Add(new GameObject("Camera", new Camera())));
        foreach (var cell in new Cell[] { new(1, 0), new(2, 0), new(3, 0) })
        {
            game.Game.Game.Input.Press(game.Game.Game.Display.Camera!.ToScreen(cell.Centre));
            game.Game.Step();
        }
        Assert.Equal(["Beach 1,0", "Cave 2,0"], touched);
    }
}
