namespace Pawnhollow.Content;

/// <summary>Grass so tall that a pawn is not seen in it. It rustles under a piece that goes there.</summary>
public sealed class HidingGrass : BoardPieceInteractor
{
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether this piece is small enough.</summary>
    public static bool Hides(string pieceName) => pieceName == "p";

    public override Task OnEnter(BoardPiece piece, Board board)
    {
        _ = animator.Play("rustle");
        return base.OnEnter(piece, board);
    }
}
