namespace Pawnhollow.ChessEngine;

/// <summary>What a position knows that cannot be told from its squares, nor be restored from the move that is taken back.</summary>
/// <param name="CapturedPieceType">The type of the piece that the last move took, without its colour.</param>
/// <param name="EnPassantFile">1 to 8 for the file of a pawn that may now be taken en passant, else 0.</param>
/// <param name="CastlingRights">The castles that are still allowed.</param>
/// <param name="FiftyMoveCounter">Moves of either side since a pawn moved or a piece was taken.</param>
/// <param name="ZobristKey">The number by which the position is recognised.</param>
public readonly record struct GameState(
    int CapturedPieceType, int EnPassantFile, CastlingRights CastlingRights, int FiftyMoveCounter, ulong ZobristKey)
{
    public bool HasKingsideCastleRight(bool white) =>
        (CastlingRights & (white ? CastlingRights.WhiteKingside : CastlingRights.BlackKingside)) != 0;

    public bool HasQueensideCastleRight(bool white) =>
        (CastlingRights & (white ? CastlingRights.WhiteQueenside : CastlingRights.BlackQueenside)) != 0;
}
