namespace Pawnhollow.Shelf;

/// <summary>Takes other pieces along when its own is taken, such as the bars of a cage with its lock.</summary>
public sealed class BoardPieceInteractorDestroyer : BoardPieceInteractor
{
    public List<BoardPiece> ToDestroy { get; init; } = [];

    public override async Task OnEaten(BoardPiece piece, Board board)
    {
        foreach (var other in ToDestroy)
        {
            if (!other.IsAlive) continue;
            // It may have been taken before.
            if (board.ContainsPiece(other)) board.RemovePiece(other);
            other.GameObject.Destroy();
        }
        await Frame();
    }
}
