namespace Pawnhollow.ChessEngine;

/// <summary>How well a player judges a position, and what it cares for.</summary>
public sealed record EvaluationSettings
{
    /// <summary>
    /// 100 judges exactly. Below that each of its moves seems better or worse than it is, by up to four pawns at 0, whatever is left on the
    /// board.
    /// </summary>
    public int PlayerStrength { get; init; } = 100;

    public int MaterialWeight { get; init; } = 1;

    /// <summary>The weight of chasing the enemy king once the game is as good as won.</summary>
    public int KingAttackWeight { get; init; } = 1;

    public int PositionWeight { get; init; } = 1;

    public int PawnWeight { get; init; } = 1;
}
