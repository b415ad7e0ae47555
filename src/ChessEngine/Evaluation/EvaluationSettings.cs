namespace Pawnhollow.ChessEngine;

/// <summary>How accurately a player evaluates a position, and the weight of each part of the score.</summary>
public sealed record EvaluationSettings
{
    /// <summary>
    /// 100 evaluates exactly. Below that, each part of the score (material, position, pawns, king attack) gets a new random error for each
    /// side and evaluation: up to half of the part at 50, up to all of it at 0.
    /// </summary>
    public int PlayerStrength { get; init; } = 100;

    public int MaterialWeight { get; init; } = 1;

    /// <summary>Weight of cornering the opponent's king in a won endgame.</summary>
    public int KingAttackWeight { get; init; } = 1;

    public int PositionWeight { get; init; } = 1;

    public int PawnWeight { get; init; } = 1;
}
