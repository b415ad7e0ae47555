namespace Pawnhollow.ChessEngine;

/// <summary>
/// Six ways to play. Each wins clearly against the one before it, and the first is a match for a child that has just learnt the moves: it
/// mostly takes what stands for free, and rarely sees what the other side is up to.
/// </summary>
public static class StrengthLevels
{
    /// <summary>The settings from the weakest to the strongest. The last one thinks for as long as it is given.</summary>
    public static IReadOnlyList<SearchSettings> All { get; } =
    [
        Level(depth: 1, strength: 75),
        Level(depth: 1, strength: 92),
        Level(depth: 1, strength: 100),
        Level(depth: 2, strength: 100),
        Level(depth: 4, strength: 100),
        Level(depth: -1, strength: 100),
    ];

    private static SearchSettings Level(int depth, int strength) =>
        new() { FixedSearchDepth = depth, EvaluationSettings = new EvaluationSettings { PlayerStrength = strength } };
}
