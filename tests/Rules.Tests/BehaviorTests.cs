namespace Pawnhollow.Tests;

public sealed class BehaviorTests
{
    [Fact]
    public void BehaviorPath_follows_path_and_rejoins_it_when_blocked()
    {
        using var game = new BoardGame(BoardGame.Read("r../.../..K"));
        var path = new BehaviorPath { Path = [new(2, 2), new(2, 1), new(0, 1), new(0, 2)] };
        Assert.Equal("2,2 2,1 0,1 0,2", Walk(game, 4, path));

        // The player's piece blocks the path, so the rook continues at the nearest corner that it can reach.
        game.PlayerPiece.Cell = new Cell(2, 2);
        Assert.Equal("0,1 0,2", Walk(game, 2, path));
        game.PlayerPiece.Cell = new Cell(2, 0);
        Assert.Equal("2,2", Walk(game, 1, path));
    }

    [Fact]
    public void BehaviorRandomMove_never_enters_battle_board()
    {
        using var game = new BoardGame(BoardGame.Read("K.#k").With(BoardGame.Read(".", "Battle", "Arena", new Cell(4, 0))));
        var king = game.PieceAt(3, 0);
        game.AddBehaviors(king, new BehaviorRandomMove());
        Assert.Equal([new Cell(4, 0)], king.ComputeMoves(game.Board));
        Assert.False(king.CanBehave(game.Board));
    }

    [Fact]
    public void BehaviorAggressive_captures_player_before_random_move()
    {
        using var game = new BoardGame(BoardGame.Read("r..p/..../K..."));
        Assert.Equal("0,0", Walk(game, 1, new BehaviorAggressive(), new BehaviorRandomMove()));
        Assert.False(game.Board.ContainsPiece(game.PlayerPiece));
        Assert.NotEqual("", Walk(game, 1));
    }

    [Theory]
    [InlineData(BehaviorComputeMode.Cycle, "a b a b")]
    [InlineData(BehaviorComputeMode.All, "a b a b a b a b")]
    [InlineData(BehaviorComputeMode.FirstIn, "a a a a")]
    [InlineData(BehaviorComputeMode.None, "")]
    public void BehaviorComputeMode_selects_behaviors_of_each_turn(BehaviorComputeMode mode, string expected)
    {
        using var game = new BoardGame(BoardGame.Read("r"));
        var done = new List<string>();
        var rook = game.PieceAt(0, 0);
        rook.Behaviors.ComputeMode = mode;
        Walk(game, 4, new Said("a", done), new Said("b", done));
        Assert.Equal(expected, string.Join(' ', done));
    }

    /// <summary>Adds these behaviours to the rook and runs its turns. Returns the cells to which it moved.</summary>
    private static string Walk(BoardGame game, int turns, params BoardPieceBehavior[] behaviours)
    {
        var rook = game.Board.Pieces.First(piece => piece.PieceName == "r");
        foreach (var behaviour in behaviours.Where(one => !rook.Behaviors.SubBehaviors.Contains(one)))
        {
            game.Game.RunOnMainThread(() => rook.GameObject.Add(behaviour));
            rook.Behaviors.SubBehaviors.Add(behaviour);
        }
        var cells = new List<Cell>();
        for (var turn = 0; turn < turns; turn++) cells.AddRange(game.Game.RunToEnd(() => rook.Behave(game.Board)).Select(move => move.To));
        Assert.Equal(rook.Cell.Centre, rook.GameObject.WorldPosition);
        game.Game.ExpectNoFailures();
        return string.Join(' ', cells);
    }

    private sealed class Said(string what, List<string> done) : BoardPieceBehavior
    {
        public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
        {
            done.Add(what);
            return Task.FromResult<BoardMove?>(null);
        }
    }
}
