namespace Pawnhollow.Rules;

/// <summary>What a piece can do in a battle and who threatens it.</summary>
public sealed class ChessPieceBattleState
{
    public required BoardPieceSimulator Piece { get; init; }

    /// <summary>Whom it can take, one for each capturing move.</summary>
    public List<BoardPieceSimulator> Preys { get; } = [];

    /// <summary>Who attacks it where it stands.</summary>
    public List<BoardPieceSimulator> Hunters { get; } = [];

    /// <summary>For a king in check: who can end that, itself too, and by moving where.</summary>
    public Dictionary<BoardPieceSimulator, List<Cell>> Savers { get; } = [];

    /// <summary>Its legal moves: those that don't leave its king attacked, and don't end in a trap.</summary>
    public List<Cell> AvailableMoves { get; } = [];

    /// <summary>Legal moves after which no enemy attacks it.</summary>
    public List<Cell> SafeMoves { get; } = [];

    public List<Cell> WeakMoves { get; } = [];

    public List<Cell> NoPreyMoves { get; } = [];

    public KingState State { get; set; }
}
