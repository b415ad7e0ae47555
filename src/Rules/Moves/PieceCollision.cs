namespace Pawnhollow.Rules;

/// <summary>
/// Two who walk never stand on one square, whoever moves them. Who moves a piece asks here whether there is room, and lets it wait or go
/// elsewhere if not. Before each turn of the child the rules look here once more, for those who didn't ask.
/// </summary>
public static class PieceCollision
{
    /// <summary>Who else stands on a cell, so that there is no room for the piece. Coins, traps and open doors leave room.</summary>
    public static BoardPiece? FindOccupant(this BoardPiece piece, Cell cell) => piece.GameObject.FindAbove<Board>()?.Root
        .GetPieces(cell, includeSubBoards: true).Find(other => other != piece && FillsSquare(other));

    public static bool HasRoom(this BoardPiece piece, Cell cell) => piece.FindOccupant(cell) is null;

    /// <summary>Whoever shares a square steps aside, to the nearest one that is free. The child's piece stays where it is.</summary>
    internal static void ResolveOverlaps(Board board, BoardPiece leader)
    {
        foreach (var piece in board.GetPieces())
        {
            if (piece == leader || !FillsSquare(piece) || piece.HasRoom(piece.Cell)) continue;
            var home = board.GetContainer(piece, includeSubBoards: false)!;
            var free = home.Navigation.Where(cell => home.GetPiece(cell, includeSubBoards: true) is null && piece.HasRoom(cell)).ToArray();
            if (free.Length > 0) StepAside(piece, free.MinBy(cell => (cell - piece.Cell).Steps));
        }
    }

    /// <summary>It stands there at once. Play does not wait until one sees it.</summary>
    private static void StepAside(BoardPiece piece, Cell to)
    {
        var from = piece.Cell;
        piece.Cell = to;
        _ = piece.Run(async () =>
        {
            if (piece.Animator is { } legs) await legs.Move(from.Centre, to.Centre);
            piece.UpdatePositionFromCell();
        });
    }

    private static bool FillsSquare(BoardPiece piece) => piece.Type != BoardPieceType.Interactive && !piece.Walkable;
}
