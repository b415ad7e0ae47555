using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Proves a mate by trying every reply. It is slow and simple, and shares only the rules with the search.</summary>
internal static class MateSolver
{
    /// <summary>Whether the side to move can force mate within this number of moves.</summary>
    public static bool CanMate(Board board, int moves) =>
        new MoveGenerator().GenerateMoves(board).Any(move => ForcesMate(board, move, moves));

    /// <summary>Whether this move mates, or every reply to it still allows mate within the number of moves.</summary>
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
