namespace Pawnhollow;

/// <summary>Finds ways over the boards that a child could go without a mishap, as they stand now.</summary>
internal sealed class WayFinder(BoardPiece walker, Board board) : IBoard
{
    private readonly HashSet<Cell> avoided =
    [
        .. board.GetPieces(includeSubBoards: true).Where(piece => piece.Uninviting).Select(piece => piece.Cell),
        .. Hunters(walker, board).SelectMany(hunter => hunter.ComputeMoves(board)),
        .. board.GetPieces(includeSubBoards: true).Where(piece => piece.DisplayHint).SelectMany(piece => piece.ComputeAttacks(board)),
    ];

    /// <summary>Those who would catch it.</summary>
    public static IEnumerable<BoardPiece> Hunters(BoardPiece walker, Board board) =>
        board.GetPieces(includeSubBoards: true, BoardPieceType.Chess)
            .Where(piece => piece.Team != walker.Team)
            .Where(piece => piece.Behaviors.SubBehaviors.Exists(one => one is BehaviorAggressive or BehaviorLookout));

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
                if (to == walker.Cell || avoided.Contains(to) || !first.TryAdd(to, from == walker.Cell ? to : first[from])) continue;
                if (isGoal(to)) return first[to];
                open.Enqueue(to);
            }
        }
        return null;
    }

    bool IBoard.CanStandOn(Cell cell) => ((IBoard)board).CanStandOn(cell);

    bool IBoard.IsApart(Cell cell) => ((IBoard)board).IsApart(cell);

    bool IBoard.Holds(IBoardPiece piece) => true;

    void IBoard.Look(Cell cell, ref CellOccupants occupants)
    {
        if (cell != walker.Cell) ((IBoard)board).Look(cell, ref occupants);
    }
}
