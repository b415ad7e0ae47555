using Pawnhollow.ChessEngine;

namespace Pawnhollow.Shelf;

/// <summary>Converts the pieces of the chess engine to those of the boards.</summary>
public static class ChessPieceEnumConverter
{
    /// <summary>Returns the type of a piece without its colour.</summary>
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
