using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Proves a mate by trying every reply. It is slow and simple, and shares nothing with the search but the rules.</summary>
internal static class MateSolver
{
    /// <summary>Whether the side to move mates within so many moves, whatever the other side does.</summary>
    public static bool CanMate(Board board, int moves) =>
        new MoveGenerator().GenerateMoves(board).Any(move => ForcesMate(board, move, moves));

    /// <summary>Whether this move mates, or leaves no reply after which the mate does not follow in time.</summary>
    public static bool ForcesMate(Board board, Move move, int moves)
    {
        board.MakeMove(move, inSearch: true);
        try
        {
            if (moves == 1 && !board.IsInCheck()) return false;
            var replies = new MoveGenerator().GenerateMoves(board);
            if (replies.Length == 0) return board.IsInCheck();
            return moves > 1 && replies.All(reply => MatesAfter(board, reply, moves - 1));
        }
        finally
        {
            board.UnmakeMove(move, inSearch: true);
        }
    }

    private static bool MatesAfter(Board board, Move reply, int moves)
    {
        board.MakeMove(reply, inSearch: true);
        var mates = CanMate(board, moves);
        board.UnmakeMove(reply, inSearch: true);
        return mates;
    }
}
