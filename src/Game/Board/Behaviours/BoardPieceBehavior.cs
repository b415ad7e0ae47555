namespace Pawnhollow;

/// <summary>Something that a piece does by itself when its turn comes.</summary>
public abstract class BoardPieceBehavior : Component
{
    /// <summary>The kind of piece that it looks for or steps around; any when there is none.</summary>
    public BoardPieceType? ChessPieceType { get; init; }

    public virtual bool CanBehave(BoardPiece piece, Board board) => true;

    /// <summary>Does it, and returns the move when it was one.</summary>
    public abstract Task<BoardMove?> Behave(BoardPiece piece, Board board);
}
