namespace Pawnhollow.Rules;

/// <summary>
/// Something that happens in play. The rules tell it and go on when all who show it are done: markers, bubbles, a banner, music. Where
/// there are no listeners, play is the same and takes no time.
/// </summary>
public abstract record PlayMoment
{
    /// <summary>This piece is about to move; or none is any more.</summary>
    public sealed record Chosen(BoardPiece? Piece) : PlayMoment;

    /// <summary>It is about to go to a cell, or wherever its own behaviour leads it.</summary>
    public sealed record SetsOff(BoardPiece Piece, Cell? To = null) : PlayMoment;

    /// <summary>The piece has ended its turn.</summary>
    public sealed record Arrives(BoardPiece Piece) : PlayMoment;

    /// <summary>The child's piece was caught in the world.</summary>
    public sealed record Caught(BoardPiece Piece) : PlayMoment;

    /// <summary>It is there again.</summary>
    public sealed record Reappears(BoardPiece Piece) : PlayMoment;

    /// <summary>It goes back to where its move began.</summary>
    public sealed record GoesBack(BoardPiece Piece) : PlayMoment;

    /// <summary>The child is on its way to this board.</summary>
    public sealed record Nears : PlayMoment;

    /// <summary>A battle begins, and the child's pieces come.</summary>
    public sealed record Begins : PlayMoment;

    /// <summary>The child may choose one of its pieces.</summary>
    public sealed record Turn : PlayMoment;

    /// <summary>The other side thinks which of these to move.</summary>
    public sealed record Thinks(IReadOnlyList<BoardPiece> Pieces) : PlayMoment;

    /// <summary>How a king stands after a move; none for a side without a king.</summary>
    public sealed record KingStands(ChessPieceBattleState? King, bool ByEnemy) : PlayMoment;

    /// <summary>A move did not count, so the child's king stands as it did before.</summary>
    public sealed record KingStandsAgain(ChessPieceBattleState King) : PlayMoment;

    /// <summary>The child can't move any more, though its king is safe.</summary>
    public sealed record StaleMate(BoardPiece Piece) : PlayMoment;

    /// <summary>The child has won the battle. It plays out in this moment.</summary>
    public sealed record Won : PlayMoment;

    /// <summary>The child has lost the battle, or has left it.</summary>
    public sealed record Lost : PlayMoment;

    /// <summary>Play goes on elsewhere.</summary>
    public sealed record Ends : PlayMoment;
}
