/*
 * Numbers the kinds of chess piece from 0 (pawn) to 5 (king).
 */
namespace Pawnhollow.Rules;

public enum ChessPieceEnum
{
    Pawn,
    Rook,
    Knight,
    Bishop,
    Queen,
    King,
}
