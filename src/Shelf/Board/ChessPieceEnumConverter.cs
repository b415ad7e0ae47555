using Pawnhollow.ChessEngine;

namespace Pawnhollow.Shelf;

/// <summary>From the pieces of the chess engine to those of the boards.</summary>
public static class ChessPieceEnumConverter
{
    /// <summary>The kind of a piece, whatever its colour.</summary>
    public static ChessPieceEnum FromPieceBitMask(int pieceBitMask) => Piece.PieceType(pieceBitMask) switch
    {
        Piece.Pawn => ChessPieceEnum.Pawn,
        Piece.Knight => ChessPieceEnum.Knight,
        Piece.Bishop => ChessPieceEnum.Bishop,
        Piece.Rook => ChessPieceEnum.Rook,
        Piece.Queen => ChessPieceEnum.Queen,
        Piece.King => ChessPieceEnum.King,
        _ => throw new ArgumentException($"Unexpected piece bitMask provided: {pieceBitMask}", nameof(pieceBitMask)),
    };
}
