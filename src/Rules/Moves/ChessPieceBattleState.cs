namespace Pawnhollow.Rules;

/// <summary>What a piece can do in a battle, and which pieces threaten it.</summary>
public sealed class ChessPieceBattleState
{
    public required BoardPieceSimulator Piece { get; init; }

    /// <summary>The pieces that it can capture, one entry for each capturing move.</summary>
    public List<BoardPieceSimulator> Preys { get; } = [];

    /// <summary>The enemies that attack it on its current cell.</summary>
    public List<BoardPieceSimulator> Hunters { get; } = [];

    /// <summary>
    /// For a king in check: the pieces that can end the check, possibly the king itself, and the cells to which they can move for that.
    /// </summary>
    public Dictionary<BoardPieceSimulator, List<Cell>> Savers { get; } = [];

    /// <summary>Legal moves: those that don't leave its king under attack and don't end in a trap.</summary>
    public List<Cell> AvailableMoves { get; } = [];

    /// <summary>Legal moves after which no enemy attacks the piece.</summary>
    public List<Cell> SafeMoves { get; } = [];

    /// <summary>Legal moves after which an enemy attacks the piece.</summary>
    public List<Cell> WeakMoves { get; } = [];

    /// <summary>Legal moves without a capture.</summary>
    public List<Cell> NoPreyMoves { get; } = [];

    public KingState State { get; set; }
}
