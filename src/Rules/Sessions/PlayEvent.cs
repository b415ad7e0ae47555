namespace Pawnhollow.Rules;

/// <summary>
/// Something that happens in play. The rules tell it and go on when all who show it are done: markers, bubbles, a banner, music. Where
/// there are no listeners, play is the same and takes no time.
/// </summary>
public abstract record PlayEvent
{
    /// <summary>This piece is about to move; or none is any more.</summary>
    public sealed record PieceSelected(BoardPiece? Piece) : PlayEvent;

    /// <summary>It is about to go to a cell, or wherever its own behaviour leads it.</summary>
    public sealed record MoveStarted(BoardPiece Piece, Cell? To = null) : PlayEvent;

    /// <summary>The piece has ended its turn.</summary>
    public sealed record TurnEnded(BoardPiece Piece) : PlayEvent;

    /// <summary>The child's piece was caught in the world.</summary>
    public sealed record PlayerCaptured(BoardPiece Piece) : PlayEvent;

    /// <summary>It is there again.</summary>
    public sealed record PlayerRespawned(BoardPiece Piece) : PlayEvent;

    /// <summary>It goes back to where its move began.</summary>
    public sealed record PlayerReturning(BoardPiece Piece) : PlayEvent;

    /// <summary>The child is on its way to this board.</summary>
    public sealed record BoardApproached : PlayEvent;

    /// <summary>A battle begins, and the child's pieces come.</summary>
    public sealed record BattleStarted : PlayEvent;

    /// <summary>The child may choose one of its pieces.</summary>
    public sealed record PlayerTurnStarted : PlayEvent;

    /// <summary>The other side thinks which of these to move.</summary>
    public sealed record OpponentThinking(IReadOnlyList<BoardPiece> Pieces) : PlayEvent;

    /// <summary>How a king stands after a move; none for a side without a king.</summary>
    public sealed record KingStateChanged(ChessPieceBattleState? King, bool ByEnemy) : PlayEvent;

    /// <summary>A move did not count, so the child's king stands as it did before.</summary>
    public sealed record KingStateRestored(ChessPieceBattleState King) : PlayEvent;

    /// <summary>The child can't move any more, though its king is safe.</summary>
    public sealed record Stalemate(BoardPiece Piece) : PlayEvent;

    /// <summary>The child has won the battle. It plays out in this moment.</summary>
    public sealed record BattleWon : PlayEvent;

    /// <summary>The child has lost the battle, or has left it.</summary>
    public sealed record BattleLost : PlayEvent;

    /// <summary>Play goes on elsewhere.</summary>
    public sealed record SessionEnded : PlayEvent;
}
