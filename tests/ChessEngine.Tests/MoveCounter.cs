using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Counts the move sequences of a given length (perft). The last move is counted, not played. The benchmarks use it too.</summary>
internal static class MoveCounter
{
    public static long Count(ChessEngine.Board board, int depth) => Count(board, depth, new MoveGenerator());

    private static long Count(ChessEngine.Board board, int depth, MoveGenerator generator)
    {
        var moves = generator.GenerateMoves(board, stackalloc Move[MoveGenerator.MaxMoves], includeQuietMoves: true);
        if (depth == 1) return moves.Length;
        long count = 0;
        foreach (var move in moves)
        {
            board.MakeMove(move, inSearch: true);
            count += Count(board, depth - 1, generator);
            board.UnmakeMove(move, inSearch: true);
        }
        return count;
    }
}
