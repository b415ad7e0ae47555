namespace Pawnhollow.ChessEngine;

/// <summary>The state that can't be derived from the pieces on the squares. Undoing a move restores it from the history.</summary>
/// <param name="CapturedPieceType">The type of the piece captured by the last move, without its colour.</param>
/// <param name="EnPassantFile">The file, 1 to 8, of a pawn that can be captured en passant now, else 0.</param>
/// <param name="CastlingRights">The castling moves that are still allowed.</param>
/// <param name="FiftyMoveCounter">Plies since the last pawn move or capture.</param>
/// <param name="ZobristKey">Zobrist hash of the position.</param>
public readonly record struct GameState(
    int CapturedPieceType, int EnPassantFile, CastlingRights CastlingRights, int FiftyMoveCounter, ulong ZobristKey)
{
    public bool HasKingsideCastleRight(bool white) =>
        (CastlingRights & (white ? CastlingRights.WhiteKingside : CastlingRights.BlackKingside)) != 0;

    public bool HasQueensideCastleRight(bool white) =>
        (CastlingRights & (white ? CastlingRights.WhiteQueenside : CastlingRights.BlackQueenside)) != 0;
}
