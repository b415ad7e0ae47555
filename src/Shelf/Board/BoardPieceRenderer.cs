namespace Pawnhollow.Shelf;

/// <summary>Draws a piece, sorted among the other objects of its layer.</summary>
public class BoardPieceRenderer : BoardObjectRenderer
{
    [Self] public BoardPiece Piece { get; private set; } = null!;

    /// <summary>The skinner of the current body. It changes when the piece becomes another type.</summary>
    public BoardPieceSkinner? PieceSkinner => GameObject.FindBelow<BoardPieceSkinner>(includeInactive: true);

    public BoardPieceAnimator? PieceAnimator => Piece.Animator;
}
