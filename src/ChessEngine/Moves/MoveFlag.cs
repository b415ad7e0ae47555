namespace Pawnhollow.ChessEngine;

/// <summary>What a move does beside going from one square to another.</summary>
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
