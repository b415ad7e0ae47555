namespace Pawnhollow.Tests;

/// <summary>Fights on boards that the child steps onto from the world.</summary>
public sealed class BattleTests
{
    /// <summary>The night king has only one move. Then the rook takes the pawn with check, and the crown stands alone.</summary>
    private const string Little = "#...#|.R.p#|.M.kC|..#.#|#...#";

    [Fact]
    public void ABattleIsWonByTheCrownAndBecomesPartOfTheWorld()
    {
        using var game = Enter(Little);
        var ended = new List<bool>();
        Rules(game).BattleEnded += ended.Add;
        Assert.Equal(new Cell(4, 1), PieceOf(game, "k").Cell);
        Move(game, new Cell(2, 3), new Cell(4, 3));
        Assert.Equal(new Cell(3, 0), PieceOf(game, "k").Cell);
        Move(game, new Cell(4, 3), new Cell(4, 2));
        Tap(game, new Cell(4, 2));
        Tap(game, new Cell(5, 2));
        WaitForWorld(game);

        Assert.Equal([true], ended);
        Assert.True(Rules(game).IsWon);
        Assert.Equal(new Cell(5, 2), game.Leader.Cell);
        Assert.Single(game.Board.GetPieces());
        game.Tap(6, 2);
        game.Game.Until(() => game.Leader.Cell == new Cell(6, 2));
        game.Game.ExpectNoFailures();
    }

    private static BoardGame Enter(string drawing, string rules = "Battle")
    {
        var world = BoardGame.Read("K     .", "World", corner: new Cell(0, 2));
        var game = new BoardGame(world.With(BoardGame.Read(drawing.Replace('|', '/'), rules, "Arena", new Cell(1, 0))));
        game.Game.Step(5);
        game.Tap(1, 2);
        WaitForTurn(game);
        return game;
    }

    private static BattleRuler Rules(BoardGame game) => game.Find("Arena").Thing.FindBelow<BattleRuler>(true)!;

    private static BoardPiece PieceOf(BoardGame game, string name, string team = "white") =>
        game.Find("Arena").Pieces.Single(piece => piece.PieceName == name && piece.Team == team);

    private static void WaitForTurn(BoardGame game) => game.Game.Until(() =>
        game.Find("Arena").Controller!.CurrentState == BoardController.State.Playing && Rules(game).PlayerTurn, 30);

    private static void WaitForWorld(BoardGame game)
    {
        var rules = game.Board.Thing.FindBelow<LeaderModeRules>()!;
        game.Game.Until(() => game.Board.Controller!.CurrentState == BoardController.State.Playing && rules.PlayerTurn, 30);
    }

    private static void Tap(BoardGame game, Cell cell)
    {
        game.Tap(cell.X, cell.Y);
        game.Game.Until(() => game.Find("Arena").Controller!.Moves.Count == 0);
    }

    private static void Move(BoardGame game, Cell from, Cell to)
    {
        Tap(game, from);
        Tap(game, to);
        WaitForTurn(game);
    }
}
