using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class MoveOrderingTests
{
    /// <summary>Of several equally good moves, the computer plays the one that it has tried first.</summary>
    [Fact]
    public void Last_of_equal_moves_is_tried_first()
    {
        var board = Positions.Load("7k/p7/8/8/3K4/8/8/8 w - - 0 1");
        var moves = new MoveGenerator().GenerateMoves(board);
        var ordered = moves.ToArray();
        new MoveOrdering().OrderMoves(default, board, ordered, opponentAttacks: 0, opponentPawnAttacks: 0, plyFromRoot: null);
        Assert.Equal(8, moves.Length);
        Assert.Equal([moves[^1], .. moves[..^1]], ordered);
    }
}
