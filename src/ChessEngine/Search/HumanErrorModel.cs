namespace Pawnhollow.ChessEngine;

/// <summary>
/// What a player sees of the board, and how well it judges. One who has just learnt the moves overlooks captures and checks, its own and the
/// enemy's, in every phase of the game. That changes with each turn, but not within one: who does not see a bishop, does not see it all along.
/// </summary>
internal sealed class HumanErrorModel(SearchSettings settings, Random random)
{
    /// <summary>How far a player without any judgement is off, in hundredths of a pawn.</summary>
    private const int WorstError = 400;

    /// <summary>How easily the capture of a piece is overlooked, by its type. Everybody keeps an eye on the queens.</summary>
    private static readonly double[] Modesty = [0, 1, 0.9, 0.9, 0.7, 0, 0];

    private readonly double error = WorstError * (1 - settings.Judgement);
    private bool isWhite;
    private uint turn;

    public bool IsPerfect { get; } = settings is { OwnTacticsVisibility: >= 1, EnemyTacticsVisibility: >= 1, Judgement: >= 1 };

    /// <summary>Looks at the board anew, for the side to move.</summary>
    public void Begin(Board board)
    {
        isWhite = board.IsWhiteToMove;
        turn = (uint)random.Next();
    }

    /// <summary>Whether the player does not think of a move, its own or one of the enemy's.</summary>
    /// <param name="captured">What stands on the target, or none.</param>
    /// <param name="isCheck">Whether it gives check: a mate is the hardest thing to see.</param>
    public bool Overlooks(Move move, bool byWhite, int captured, bool isCheck)
    {
        if (IsPerfect) return false;
        var modesty = isCheck && captured == Piece.None ? 1 : Modesty[Piece.PieceType(captured)];
        return Luck(move.Value) < modesty * (1 - (byWhite == isWhite ? settings.OwnTacticsVisibility : settings.EnemyTacticsVisibility));
    }

    /// <summary>How much better than it is a move seems, in hundredths of a pawn, or how much worse if negative.</summary>
    public int Misjudge(Move move) => IsPerfect ? 0 : (int)(error * (2 * Luck(~move.Value) - 1));

    /// <summary>From 0 up to 1, and always the same for a move of this turn.</summary>
    private double Luck(int move)
    {
        var mixed = (turn ^ (uint)move) * 0x9E3779B1u;
        mixed = (mixed ^ mixed >> 15) * 0x85EBCA77u;
        return (mixed ^ mixed >> 13) / (uint.MaxValue + 1.0);
    }
}
