using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>
/// A beginner who only knows the moves: in six of ten turns it captures the most valuable undefended piece, if there is one, and
/// otherwise it makes a random move.
/// </summary>
internal sealed class Beginner(Random random) : PlayerController
{
    private static readonly int[] Worth = [0, 1, 3, 3, 5, 9, 0];

    private readonly MoveGenerator rules = new();

    public override Task<Move> Move(ChessEngine.Board board)
    {
        var moves = rules.GenerateMoves(board);
        var gifts = random.Next(10) < 6 ? moves.Where(move => Gain(board, move) > 0 && IsFree(board, move)).ToArray() : [];
        return Task.FromResult(gifts.Length > 0 ? gifts.MaxBy(move => Gain(board, move)) : moves[random.Next(moves.Length)]);
    }

    private static int Gain(ChessEngine.Board board, Move move) => Worth[Piece.PieceType(board.Square[move.TargetSquare])];

    private bool IsFree(ChessEngine.Board board, Move move)
    {
        board.MakeMove(move, inSearch: true);
        var isFree = rules.GenerateMoves(board).All(answer => answer.TargetSquare != move.TargetSquare);
        board.UnmakeMove(move, inSearch: true);
        return isFree;
    }
}
