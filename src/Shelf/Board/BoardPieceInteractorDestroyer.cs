namespace Pawnhollow.Shelf;

/// <summary>Removes other pieces from the board when its own piece is captured, such as the bars of a cage with its lock.</summary>
public sealed class BoardPieceInteractorDestroyer : BoardPieceInteractor
{
    public List<BoardPiece> ToDestroy { get; init; } = [];

    public override async Task OnEaten(BoardPiece piece, Board board)
    {
        foreach (var other in ToDestroy)
        {
            if (!other.IsAlive) continue;
            // The piece may have been captured already.
            if (board.ContainsPiece(other)) board.RemovePiece(other);
            other.GameObject.Destroy();
        }
        await Frame();
    }
}
