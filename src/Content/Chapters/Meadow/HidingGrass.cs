namespace Pawnhollow.Content;

/// <summary>Grass so tall that it hides a pawn. It rustles when a piece enters.</summary>
public sealed class HidingGrass : BoardPieceInteractor
{
    [Child] private readonly Animator animator = null!;

    /// <summary>Returns whether this piece is small enough to be hidden.</summary>
    public static bool Hides(string pieceName) => pieceName == "p";

    public override Task OnEnter(BoardPiece piece, Board board)
    {
        _ = animator.Play("rustle");
        return base.OnEnter(piece, board);
    }
}
