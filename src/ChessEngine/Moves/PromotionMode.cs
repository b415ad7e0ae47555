namespace Pawnhollow.ChessEngine;

/// <summary>Which pieces a pawn may become in the moves that are generated.</summary>
public enum PromotionMode
{
    All,
    QueenOnly,
    QueenAndKnight,
}
