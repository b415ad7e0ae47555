namespace Pawnhollow;

/// <summary>Finds ways over the boards that a child could go without a mishap, as they stand now.</summary>
internal sealed class WayFinder(BoardPiece walker, Board board) : IBoard
{
    private readonly List<BoardPiece> others = board.GetPieces(includeSubBoards: true).FindAll(piece => piece.Team != walker.Team);
    private readonly Dictionary<Cell, bool> dangers = [];

    /// <summary>Those who would catch it, and can be taken themselves.</summary>
    public IEnumerable<BoardPiece> Hunters => others.Where(piece => piece.Eatable && piece.Thing.Find<IThreat>() is not null);

    /// <summary>The first step of the shortest way to one of the cells that count; none when there is no way.</summary>
    public Cell? FindFirstStep(Func<Cell, bool> isGoal, IReadOnlyList<BoardPieceMoveProvider>? rules = null)
    {
        var scout = new BoardPieceSimulator(walker);
        var first = new Dictionary<Cell, Cell>();
        var open = new Queue<Cell>([walker.Cell]);
        while (open.TryDequeue(out var from))
        {
            scout.Cell = from;
            // One step deeper: whether a cell is safe has been asked already.
            foreach (var to in ChessUtils.Cells(scout, this, rules ?? scout.MoveProviders, 1))
            {
                if (to == walker.Cell || IsDangerous(to) || !first.TryAdd(to, from == walker.Cell ? to : first[from])) continue;
                if (isGoal(to)) return first[to];
                open.Enqueue(to);
            }
        }
        return null;
    }

    private bool IsDangerous(Cell cell)
    {
        if (!dangers.TryGetValue(cell, out var found)) dangers[cell] = found = others.Exists(piece => piece.Threatens(cell, board));
        return found;
    }

    bool IBoard.CanStandOn(Cell cell) => ((IBoard)board).CanStandOn(cell);

    bool IBoard.IsApart(Cell cell) => ((IBoard)board).IsApart(cell);

    bool IBoard.Holds(IBoardPiece piece) => true;

    void IBoard.Look(Cell cell, ref CellOccupants occupants)
    {
        if (cell != walker.Cell) ((IBoard)board).Look(cell, ref occupants);
    }
}
