namespace Pawnhollow;

/// <summary>Draws a piece: its body is sorted with all other objects of its layer.</summary>
public class BoardPieceRenderer : BoardObjectRenderer
{
    [Self] public BoardPiece Piece { get; private set; } = null!;

    /// <summary>Both belong to the body, which changes when the piece becomes another one.</summary>
    public BoardPieceSkinner? PieceSkinner => GameObject.FindBelow<BoardPieceSkinner>(includeInactive: true);

    public BoardPieceAnimator? PieceAnimator => Piece.Animator;
}
