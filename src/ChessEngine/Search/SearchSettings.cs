namespace Pawnhollow.ChessEngine;

/// <summary>How a computer player searches, and how many errors it makes.</summary>
public sealed record SearchSettings
{
    public SearchMode Mode { get; init; } = SearchMode.IterativeDeepening;

    /// <summary>Maximum search depth in plies. 0 plays a random legal move; a negative value searches until it is stopped.</summary>
    public int FixedSearchDepth { get; init; } = -1;

    /// <summary>
    /// Share of its own captures and checks that the player sees, 0 to 1. Captures of valuable pieces are seen more easily.
    /// </summary>
    public double OwnTacticsVisibility { get; init; } = 1;

    /// <summary>Share of the opponent's captures and checks that the player sees, 0 to 1.</summary>
    public double EnemyTacticsVisibility { get; init; } = 1;

    /// <summary>
    /// How well the player judges its moves, 0 to 1. Below 1, each move seems better or worse than it is: at 0 by up to four pawns, however
    /// few pieces are left.
    /// </summary>
    public double Judgement { get; init; } = 1;

    public EvaluationSettings EvaluationSettings { get; init; } = new();
}
