namespace Pawnhollow.Rules;

/// <summary>
/// An event that the rules publish for views: markers, speech bubbles, banners, music. Where the rules wait for it, play continues when all
/// handlers have finished. Without handlers, play is the same and takes no time.
/// </summary>
public abstract record PlayEvent
{
    /// <summary>The piece was selected for the next move; null if the selection was removed.</summary>
    public sealed record PieceSelected(BoardPiece? Piece) : PlayEvent;

    /// <summary>The piece starts to move. The target is set only for the player's piece in the world.</summary>
    public sealed record MoveStarted(BoardPiece Piece, Cell? To = null) : PlayEvent;

    /// <summary>Another piece in the world has finished its turn without capturing the player's piece.</summary>
    public sealed record TurnEnded(BoardPiece Piece) : PlayEvent;

    /// <summary>The player's piece was captured in the world. Not published for an <see cref="ICustomCapture"/>.</summary>
    public sealed record PlayerCaptured(BoardPiece Piece) : PlayEvent;

    /// <summary>The player's piece appears again after <see cref="PlayerCaptured"/>.</summary>
    public sealed record PlayerRespawned(BoardPiece Piece) : PlayEvent;

    /// <summary>The player's piece walks back to where its move began.</summary>
    public sealed record PlayerReturning(BoardPiece Piece) : PlayEvent;

    /// <summary>The player's piece is on its way to this board.</summary>
    public sealed record BoardApproached : PlayEvent;

    /// <summary>The player's piece was sent back before it arrived on this board.</summary>
    public sealed record BoardApproachCancelled : PlayEvent;

    /// <summary>A battle begins. Views bring in the player's pieces.</summary>
    public sealed record BattleStarted : PlayEvent;

    /// <summary>The player may select a piece.</summary>
    public sealed record PlayerTurnStarted : PlayEvent;

    /// <summary>The opponent considers which of these pieces to move.</summary>
    public sealed record OpponentThinking(IReadOnlyList<BoardPiece> Pieces) : PlayEvent;

    /// <summary>The state of a king after a move of the player or the opponent; null for a side without a king.</summary>
    /// <param name="ByEnemy">Whether the opponent made the move.</param>
    public sealed record KingStateChanged(ChessPieceBattleState? King, bool ByEnemy) : PlayEvent;

    /// <summary>A move did not count, so the player's king has the same state as before.</summary>
    public sealed record KingStateRestored(ChessPieceBattleState King) : PlayEvent;

    /// <summary>The player can't move any more, though the king is not in check.</summary>
    public sealed record Stalemate(BoardPiece Piece) : PlayEvent;

    /// <summary>The player has won the battle. Handlers play the celebration.</summary>
    public sealed record BattleWon : PlayEvent;

    /// <summary>The player has lost the battle or left it.</summary>
    public sealed record BattleLost : PlayEvent;

    /// <summary>Play on this board has ended and continues elsewhere.</summary>
    public sealed record SessionEnded : PlayEvent;
}
