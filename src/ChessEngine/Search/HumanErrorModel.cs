namespace Pawnhollow.ChessEngine;

/// <summary>
/// Simulates the errors of a beginner, who overlooks captures and checks of both sides and misjudges moves. The errors change with each
/// turn but not within one: a player who overlooks a move does so for the whole turn.
/// </summary>
internal sealed class HumanErrorModel(SearchSettings settings, Random random)
{
    /// <summary>Largest misjudgement of a move, in centipawns, at <see cref="SearchSettings.Judgement"/> 0.</summary>
    private const int WorstError = 400;

    /// <summary>
    /// Probability of overlooking the capture of each piece type, at a visibility of 0. Captures of a queen are always seen.
    /// </summary>
    private static readonly double[] OversightByPieceType = [0, 1, 0.9, 0.9, 0.7, 0, 0];

    private readonly double error = WorstError * (1 - settings.Judgement);
    private bool isWhite;
    private uint turn;

    public bool IsPerfect { get; } = settings is { OwnTacticsVisibility: >= 1, EnemyTacticsVisibility: >= 1, Judgement: >= 1 };

    /// <summary>Starts a turn of the side to move, with new errors.</summary>
    public void Begin(Board board)
    {
        isWhite = board.IsWhiteToMove;
        turn = (uint)random.Next();
    }

    /// <summary>Returns true if the player does not consider a move, its own or the opponent's.</summary>
    /// <param name="captured">The piece on the target square, or <see cref="Piece.None"/>.</param>
    /// <param name="isCheck">
    /// Whether the move gives check. Without a capture it is easily overlooked, because a mate is the hardest thing to see.
    /// </param>
    public bool Overlooks(Move move, bool byWhite, int captured, bool isCheck)
    {
        if (IsPerfect) return false;
        var chance = isCheck && captured == Piece.None ? 1 : OversightByPieceType[Piece.PieceType(captured)];
        return PseudoRandom(move.Value) < chance * (1 - (byWhite == isWhite ? settings.OwnTacticsVisibility : settings.EnemyTacticsVisibility));
    }

    /// <summary>Returns the error in judging a move, in centipawns: positive if the move seems better than it is.</summary>
    public int Misjudge(Move move) => IsPerfect ? 0 : (int)(error * (2 * PseudoRandom(~move.Value) - 1));

    /// <summary>
    /// Pseudo-random number in [0, 1). The same move gets the same number during a turn, so the search sees consistent errors.
    /// </summary>
    private double PseudoRandom(int move)
    {
        var mixed = (turn ^ (uint)move) * 0x9E3779B1u;
        mixed = (mixed ^ mixed >> 15) * 0x85EBCA77u;
        return (mixed ^ mixed >> 13) / (uint.MaxValue + 1.0);
    }
}
