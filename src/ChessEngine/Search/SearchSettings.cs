namespace Pawnhollow.ChessEngine;

/// <summary>How a computer player thinks.</summary>
public sealed record SearchSettings
{
    public SearchMode Mode { get; init; } = SearchMode.IterativeDeepening;

    /// <summary>How many moves the search looks ahead at most. 0 plays any legal move; below 0 it goes on until it is stopped.</summary>
    public int FixedSearchDepth { get; init; } = -1;

    /// <summary>How many of its own captures and checks the player sees, from 0 to 1. The capture of a big piece is seen more easily.</summary>
    public double OwnTacticsVisibility { get; init; } = 1;

    /// <summary>The same for those of the enemy.</summary>
    public double EnemyTacticsVisibility { get; init; } = 1;

    /// <summary>
    /// How well the player weighs its moves, from 0 to 1. Below 1 each of them seems better or worse than it is, by up to four pawns at 0, whatever
    /// is left on the board.
    /// </summary>
    public double Judgement { get; init; } = 1;

    public EvaluationSettings EvaluationSettings { get; init; } = new();
}
