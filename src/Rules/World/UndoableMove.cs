namespace Pawnhollow.Rules;

/// <summary>
/// A move of the player that may not count in the end, because of a trap or an enemy. Records the state before the move and restores it:
/// captured pieces and collected items return, except items that the player keeps, such as one that is already spent.
/// </summary>
internal sealed class UndoableMove
{
    private readonly BoardPieceInteractorManager walker;
    private readonly bool hadMoved;
    private readonly (BoardPiece Piece, Board Container)[] collectibles;

    /// <param name="move">A move that has not been played yet.</param>
    /// <param name="walker">Plays the move and knows which interactors the piece has met.</param>
    public UndoableMove(BoardMove move, BoardPieceInteractorManager walker)
    {
        (Move, this.walker, hadMoved) = (move, walker, move.Piece.HasMoved);
        collectibles = [.. move.Board.GetPieces().Where(one => one.GameObject.Find<ICollectible>() is { Picked: false })
            .Select(one => (one, move.Board.GetContainer(one, includeSubBoards: false)!))];
    }

    public BoardMove Move { get; }

    /// <summary>
    /// Brings the piece back to where its move began, out of the trap if it is in one. The player knows that trap from now on.
    /// </summary>
    public async Task ReturnFromTrap()
    {
        var piece = Move.Piece;
        foreach (var trap in Move.Board.GetPieces(Move.To)) trap.IsKnownToPlayer = true;
        piece.Cell = Move.From;
        piece.UpdatePositionFromCell();
        if (!piece.IsTrapped) return;
        await Seconds(0.75);
        await piece.PopUp(0.75);
        piece.IsTrapped = false;
    }

    /// <summary>Restores everything that the move has changed. The piece itself must be back on its start cell already.</summary>
    public async Task Undo()
    {
        Move.Piece.HasMoved = hadMoved;
        var toRestore = collectibles.Where(collectible => collectible.Piece.GameObject.Find<ICollectible>() is { Picked: true }).ToList();
        if (Move is { Prey: { } captured, BoardContainer: { } container } && !toRestore.Contains((captured, container)))
            toRestore.Add((captured, container));
        toRestore.RemoveAll(one => !one.Piece.IsAlive);
        // Take the items back before the animation: if the game ends meanwhile, they lie on the board at the next start.
        foreach (var interactor in walker.Met.Union(toRestore.SelectMany(one => one.Piece.Interactors)).ToArray()) interactor.Undo();
        toRestore.RemoveAll(one => one.Piece.GameObject.Find<ICollectible>() is { Picked: true });
        await walker.GoBack();
        await All(toRestore.Select(one => Return(one.Piece, one.Container)));
    }

    private static async Task Return(BoardPiece piece, Board container)
    {
        await piece.PopUp(0.5);
        if (!container.ContainsPiece(piece)) container.AddPiece(piece);
    }
}
