namespace Pawnhollow.ChessEngine;

/// <summary>The promotions to generate.</summary>
public enum PromotionMode
{
    All,
    QueenOnly,
    QueenAndKnight,
}
