namespace Pawnhollow.Rules;

/// <summary>
/// Keeps pieces off each other's cells. Code that moves a piece must check <see cref="HasRoom"/> first, and let the piece wait or go
/// elsewhere. As a safety net, the rules separate overlapping pieces before each turn of the player.
/// </summary>
public static class PieceCollision
{
    /// <summary>
    /// Returns another piece that fills the cell, so that there is no room; null if there is none. Coins, traps and open doors leave room.
    /// </summary>
    public static BoardPiece? FindOccupant(this BoardPiece piece, Cell cell) => piece.GameObject.FindAbove<Board>()?.Root
        .GetPieces(cell, includeSubBoards: true).Find(other => other != piece && FillsCell(other));

    public static bool HasRoom(this BoardPiece piece, Cell cell) => piece.FindOccupant(cell) is null;

    /// <summary>Moves each piece that shares a cell to the nearest free one. The player's piece stays where it is.</summary>
    internal static void ResolveOverlaps(Board board, BoardPiece playerPiece)
    {
        foreach (var piece in board.GetPieces())
        {
            if (piece == playerPiece || !FillsCell(piece) || piece.HasRoom(piece.Cell)) continue;
            var container = board.GetContainer(piece, includeSubBoards: false)!;
            var free = container.Navigation
                .Where(cell => container.GetPiece(cell, includeSubBoards: true) is null && piece.HasRoom(cell)).ToArray();
            if (free.Length > 0) StepAside(piece, free.MinBy(cell => (cell - piece.Cell).Steps));
        }
    }

    /// <summary>Moves the piece to another cell. The rules see it there at once, and play does not wait for the animation.</summary>
    private static void StepAside(BoardPiece piece, Cell to)
    {
        var from = piece.Cell;
        piece.Cell = to;
        _ = piece.Run(async () =>
        {
            if (piece.Animator is { } animator) await animator.Move(from.Centre, to.Centre);
            piece.UpdatePositionFromCell();
        });
    }

    private static bool FillsCell(BoardPiece piece) => piece.Type != BoardPieceType.Interactive && !piece.Walkable;
}
