/*
 * Colourless piece types, whose names are parsed from text and form template names.
 */
namespace Pawnhollow.Shelf;

public enum ChessPieceEnum
{
    Pawn,
    Rook,
    Knight,
    Bishop,
    Queen,
    King,
}
