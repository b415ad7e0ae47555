using Pawnhollow.ChessEngine;

namespace Pawnhollow.Shelf;

/// <summary>Converts names, and pieces of the chess engine, to the types of chess pieces.</summary>
public static class ChessPieceEnumConverter
{
    /// <summary>Returns the type whose name occurs in the text; King if there is none.</summary>
    public static ChessPieceEnum ExtractPieceEnum(string name) =>
        ChessPieces.Kinds.TryGetValue(ChessUtils.ExtractPieceId(name), out var kind) ? Enum.Parse<ChessPieceEnum>(kind, true) : ChessPieceEnum.King;

    public static string GetRendererTemplateName(ChessPieceEnum kind) => $"PiecesMode/{kind}_Renderer";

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
