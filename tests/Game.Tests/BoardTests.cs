namespace Pawnhollow.Tests;

public sealed class BoardTests
{
    private static readonly BoardLegend Legend = new BoardLegend()
        .Ground('.', "Sand").Ground('~', "Sea", walkable: false)
        .Thing('a', "Piece").Thing('b', "Piece", plan => plan with { Name = "b" });

    [Fact]
    public void APartOfABoardLendsItsCellsAndPieces()
    {
        using var game = new TestGame();
        game.Game.Content.Add<ThingTemplate>("Piece", _ => new Thing("a", new BoardPiece()));
        var plan = Legend.Read("Beach", "a..~").With(
            Legend.Read("Pier", "b.", new Cell(4, 0)) with { Composite = true },
            Legend.Read("Cave", ".a", new Cell(4, 1)));
        game.Add(BoardBuilder.Build(game.Game.Content, plan)[0]);
        var beach = game.Game.Scenes.Home.Find<Board>()!;
        var (pier, cave) = (beach.SubBoards[0], beach.SubBoards[1]);

        Assert.Equal([0, 1, 2, 4, 5], beach.Cells.Select(cell => cell.X));
        Assert.Empty(pier.Cells);
        Assert.Equal(["a", "b"], beach.GetPieces().Select(piece => piece.Thing.Name));
        Assert.Equal(3, beach.GetPieces(true).Count);
        Assert.Equal((beach, cave), (pier.Self, cave.Self));

        pier.Composite = false;
        Assert.Equal([0, 1, 2], beach.Cells.Select(cell => cell.X));
        Assert.True(pier.ContainsCell(new Cell(4, 0)));
        game.ExpectNoFailures();
    }
}
