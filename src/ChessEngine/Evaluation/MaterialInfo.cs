using System.Numerics;

namespace Pawnhollow.ChessEngine;

/// <summary>The material of one side.</summary>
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

    /// <summary>Total value of the pieces in centipawns.</summary>
    public int MaterialScore { get; }

    /// <summary>Endgame phase of the side: 0 with all its pieces, 1 with only king and pawns.</summary>
    public float EndgameT { get; }
}
