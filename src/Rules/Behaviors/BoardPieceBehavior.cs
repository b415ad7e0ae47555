namespace Pawnhollow.Rules;

/// <summary>Something that a piece does by itself when its turn comes.</summary>
public abstract class BoardPieceBehavior : Component
{
    /// <summary>The kind of piece that it looks for or steps around; any when there is none.</summary>
    public BoardPieceType? ChessPieceType { get; init; }

    public virtual bool CanBehave(BoardPiece piece, Board board) => true;

    /// <summary>Does it, and returns the move when it was one.</summary>
    public abstract Task<BoardMove?> Behave(BoardPiece piece, Board board);

    /// <summary>The cells to which the piece may go without meeting anybody. Where a battle waits, only the child steps in.</summary>
    protected List<Cell> FreeMoves(BoardPiece piece, Board board) => piece.ComputeMoves(board)
        .FindAll(cell => board.ContainsCell(cell) && board.GetPiece(cell, includeSubBoards: true, ChessPieceType) is null);

    /// <summary>The cell after this one, or so many further, on a way that leads round and round.</summary>
    protected static Cell After(Cell cell, IReadOnlyList<Cell> path, int steps = 1) => path[(path.ToList().IndexOf(cell) + steps) % path.Count];

    /// <summary>Walks to a cell, or waits when another creature stands there. The child's piece can be caught there.</summary>
    protected static async Task<BoardMove?> Walk(BoardPiece piece, Board board, Cell to)
    {
        if (piece.FindOccupant(to) is { } other && other != board.Controller?.Switcher.CurrentPiece) return null;
        var from = piece.Cell;
        await piece.Walk(to);
        return new BoardMove(piece, board, from, to);
    }
}
