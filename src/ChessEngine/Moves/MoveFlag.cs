namespace Pawnhollow.ChessEngine;

/// <summary>Special effect of a move.</summary>
public enum MoveFlag
{
    None,
    EnPassantCapture,
    Castle,
    PawnTwoUp,
    PromoteToQueen,
    PromoteToKnight,
    PromoteToRook,
    PromoteToBishop,
}
