namespace Pawnhollow.ChessEngine;

/// <summary>How well a player judges a position, and what it cares for.</summary>
public sealed record EvaluationSettings
{
    /// <summary>
    /// 100 judges exactly. Below that it misjudges the pieces of each side, where they stand, the pawns and the chase, each by itself and anew each
    /// time: at 50 by up to a half, at 0 by up to all of it.
    /// </summary>
    public int PlayerStrength { get; init; } = 100;

    public int MaterialWeight { get; init; } = 1;

    /// <summary>The weight of chasing the enemy king once the game is as good as won.</summary>
    public int KingAttackWeight { get; init; } = 1;

    public int PositionWeight { get; init; } = 1;

    public int PawnWeight { get; init; } = 1;
}
