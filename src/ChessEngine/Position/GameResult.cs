namespace Pawnhollow.ChessEngine;

/// <summary>Whether a game of chess goes on, and how it ended if not. After a checkmate the side to move has lost, all others are draws.</summary>
public enum GameResult
{
    Running,
    Checkmate,
    Stalemate,

    /// <summary>Neither side has enough pieces left to win.</summary>
    InsufficientMaterial,

    /// <summary>The same position stands on the board for the third time.</summary>
    Repetition,

    /// <summary>For fifty moves of each side nobody has taken anything or moved a pawn.</summary>
    FiftyMoves,
}
