namespace Pawnhollow.Tests;

/// <summary>An object that the player collects by stepping on it.</summary>
internal sealed class FakeCollectible : BoardPieceInteractor, ICollectible
{
    public bool Picked { get; private set; }

    public bool IsPrize { get; init; }

    public void Pick(Board board)
    {
        Picked = true;
        if (BoardPiece is { } piece && board.ContainsPiece(piece)) board.RemovePiece(piece);
    }

    public override void Undo() => Picked = false;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        await base.OnEnter(piece, board);
        if (!IsPrize) Pick(board);
    }
}
