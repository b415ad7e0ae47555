namespace Pawnhollow.Rules;

/// <summary>The six kinds of chess pieces.</summary>
public enum ChessPieceEnum
{
    Pawn,
    Rook,
    Knight,
    Bishop,
    Queen,
    King,
}
