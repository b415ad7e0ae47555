namespace Pawnhollow.Rules;

/// <summary>
/// A move of the child that may not count in the end, since a trap or a hunter waits there. It knows how everything was before, and brings that
/// back: what was taken stands there again, and what was found lies there, unless the child has spent it already.
/// </summary>
internal sealed class UndoableMove
{
    private readonly BoardPieceInteractorManager walks;
    private readonly bool hadMoved;
    private readonly (BoardPiece Piece, Board Container)[] finds;

    /// <param name="move">It has yet to be played.</param>
    /// <param name="walks">By which its piece will walk.</param>
    public UndoableMove(BoardMove move, BoardPieceInteractorManager walks)
    {
        (Move, this.walks, hadMoved) = (move, walks, move.Piece.HasMoved);
        finds = [.. move.Board.GetPieces().Where(one => one.GameObject.Find<ICollectible>() is { Picked: false })
            .Select(one => (one, move.Board.GetContainer(one, includeSubBoards: false)!))];
    }

    public BoardMove Move { get; }

    /// <summary>Lets a piece that a trap has swallowed pop up where it came from. From now on the child knows that trap.</summary>
    public async Task ComeOutOfTrap()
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

    /// <summary>Brings back all that the move has changed. The piece itself stands where it came from by now.</summary>
    public async Task Undo()
    {
        Move.Piece.HasMoved = hadMoved;
        var taken = finds.Where(find => find.Piece.GameObject.Find<ICollectible>() is { Picked: true }).ToList();
        if (Move is { Prey: { } prey, BoardContainer: { } home } && !taken.Contains((prey, home))) taken.Add((prey, home));
        taken.RemoveAll(one => !one.Piece.IsAlive);
        // The game can end while they pop up, and then all of it is there at the next start, to be found again.
        foreach (var interactor in walks.Met.Union(taken.SelectMany(one => one.Piece.Interactors)).ToArray()) interactor.Undo();
        taken.RemoveAll(one => one.Piece.GameObject.Find<ICollectible>() is { Picked: true });
        await walks.GoBack();
        await All(taken.Select(one => Return(one.Piece, one.Container)));
    }

    private static async Task Return(BoardPiece piece, Board container)
    {
        await piece.PopUp(0.5);
        if (!container.ContainsPiece(piece)) container.AddPiece(piece);
    }
}
