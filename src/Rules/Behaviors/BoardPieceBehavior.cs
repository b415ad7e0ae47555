namespace Pawnhollow.Rules;

/// <summary>An action that a piece takes by itself when its turn comes.</summary>
public abstract class BoardPieceBehavior : Component
{
    /// <summary>The type of pieces that it looks for or avoids; null for any type.</summary>
    public BoardPieceType? ChessPieceType { get; init; }

    public virtual bool CanBehave(BoardPiece piece, Board board) => true;

    /// <summary>Performs the action. Returns its move; null if there was none.</summary>
    public abstract Task<BoardMove?> Behave(BoardPiece piece, Board board);

    /// <summary>
    /// Returns the free cells to which the piece can move. Separate boards such as battles are left out: only the player may enter them.
    /// </summary>
    protected List<Cell> FreeMoves(BoardPiece piece, Board board) => piece.ComputeMoves(board)
        .FindAll(cell => board.ContainsCell(cell) && board.GetPiece(cell, includeSubBoards: true, ChessPieceType) is null);

    /// <summary>Returns the cell that comes after this one on a closed path, or several steps further.</summary>
    protected static Cell After(Cell cell, IReadOnlyList<Cell> path, int steps = 1) => path[(path.ToList().IndexOf(cell) + steps) % path.Count];

    /// <summary>
    /// Moves the piece to a cell. Returns null without moving if another piece fills the cell, unless that is the player's piece, which can
    /// be captured.
    /// </summary>
    protected static async Task<BoardMove?> Walk(BoardPiece piece, Board board, Cell to)
    {
        if (piece.FindOccupant(to) is { } other && other != board.Controller?.Switcher.CurrentPiece) return null;
        var from = piece.Cell;
        await piece.Walk(to);
        return new BoardMove(piece, board, from, to);
    }
}
