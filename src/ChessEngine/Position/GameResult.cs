namespace Pawnhollow.ChessEngine;

/// <summary>State of a chess game. After a checkmate the side to move has lost; all other ends are draws.</summary>
public enum GameResult
{
    Running,
    Checkmate,
    Stalemate,

    /// <summary>Neither side has enough pieces left to win.</summary>
    InsufficientMaterial,

    /// <summary>Threefold repetition: the same position has occurred for the third time.</summary>
    Repetition,

    /// <summary>Fifty-move rule: fifty moves of each side without a capture or a pawn move.</summary>
    FiftyMoves,
}
