using System.Numerics;

namespace Pawnhollow.ChessEngine;

/// <summary>What one side has left on the board.</summary>
internal readonly struct MaterialInfo
{
    public MaterialInfo(Board board, int colour)
    {
        var queens = Count(Piece.Queen);
        var rooks = Count(Piece.Rook);
        var bishops = Count(Piece.Bishop);
        var knights = Count(Piece.Knight);
        MaterialScore = Count(Piece.Pawn) * 100 + knights * 300 + bishops * 320 + rooks * 500 + queens * 900;
        EndgameT = 1 - Math.Min(1, (queens * 45 + (knights + bishops) * 10 + rooks * 20) / 125f);

        int Count(int pieceType) => BitOperations.PopCount(board.PieceBitboards[pieceType | colour]);
    }

    /// <summary>The worth of the pieces, 100 for a pawn.</summary>
    public int MaterialScore { get; }

    /// <summary>How far the side is in its endgame: 0 with all its pieces, 1 with none but king and pawns.</summary>
    public float EndgameT { get; }
}
