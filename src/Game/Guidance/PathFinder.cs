namespace Pawnhollow;

/// <summary>
/// Finds ways that a child could go without a mishap, as the boards stand now. On its way the piece may become others that the child has.
/// </summary>
/// <param name="walker">The child's piece.</param>
/// <param name="board">On which it plays.</param>
/// <param name="isHere">Where it looks for a way; only the last step may lead out of there.</param>
/// <param name="isSeen">What the child can touch now.</param>
internal sealed class PathFinder(BoardPiece walker, Board board, Func<Cell, bool> isHere, Func<Cell, bool> isSeen) : IBoard
{
    private readonly List<BoardPiece> others = board.GetPieces(includeSubBoards: true).FindAll(piece => piece.Team != walker.Team);

    /// <summary>All that can carry the piece elsewhere, also in a house that is hidden now: the way may lead through it.</summary>
    private readonly ITransporter[] carriers = [.. board.SelfAndSubBoards.SelectMany(one => one.Pieces).Where(piece => piece.GameObject.Active)
        .SelectMany(piece => piece.GameObject.All<ITransporter>())];

    private readonly Dictionary<PieceArrival, bool> dangers = [];

    /// <summary>
    /// The pieces on boards that are hidden now, such as the inside of a house, or the land around it while the child is inside.
    /// </summary>
    private readonly ILookup<Cell, BoardPiece> unseen = board.SelfAndSubBoards.Where(one => !one.IsShown).SelectMany(one => one.Pieces)
        .Where(piece => piece.GameObject.Active).ToLookup(piece => piece.Cell);

    /// <summary>Where something else begins: gates to other parts of the world, and the counters of shops.</summary>
    private readonly HashSet<Cell> detours = [.. board.GetPieces(includeSubBoards: true)
        .Where(piece => piece.GameObject.Find<BoardWorldTransitioner>() is not null || piece.GameObject.Find<BoardTradingSpot>()?.Trader is BoardShop)
        .Select(piece => piece.Cell)];

    /// <summary>Those who come along once they are met.</summary>
    public IEnumerable<BoardPiece> Friends => others.Where(piece => piece is { IsFriend: true, Eatable: true });

    /// <summary>Those who would catch it, and can be taken themselves.</summary>
    public IEnumerable<BoardPiece> Hunters => others.Where(piece => piece.Eatable && piece.GameObject.Find<IThreat>() is not null);

    /// <summary>A way to one of the cells that count.</summary>
    public HintPath? Find(Func<Cell, bool> isGoal, params IEnumerable<BoardPieceConfig> changes)
    {
        BoardPieceSimulator[] scouts = [new(walker), .. changes.Where(change => change.PieceName != walker.PieceName)
            .Select(change => new BoardPieceSimulator(walker) { PieceName = change.PieceName, MoveProviders = change.MoveProviders })];
        var start = (walker.Cell, walker.PieceName);
        var before = new Dictionary<(Cell Cell, string PieceName), ((Cell, string) From, Cell Touched)> { [start] = default };
        var open = new Queue<(Cell Cell, string PieceName)>([start]);
        while (open.TryDequeue(out var from))
        {
            foreach (var scout in scouts)
            {
                if (scout.PieceName != from.PieceName)
                {
                    Note((from.Cell, scout.PieceName), from.Cell);
                    continue;
                }
                scout.Cell = from.Cell;
                // One step deeper: whether a cell is safe is asked here.
                foreach (var touched in scout.ComputeMoves(this, 1))
                {
                    var pieceArrival = new PieceArrival(scout.PieceName, from.Cell, touched);
                    var to = carriers.Select(transporter => transporter.Carry(pieceArrival, board)).FirstOrDefault(cell => cell is not null) ?? touched;
                    if (to == walker.Cell || before.ContainsKey((to, scout.PieceName)) || IsDangerous(pieceArrival)) continue;
                    if (from.Cell == walker.Cell && !isSeen(touched) || detours.Contains(to) && !isGoal(to)) continue;
                    Note((to, scout.PieceName), touched);
                    if (isGoal(to)) return Trace((to, scout.PieceName));
                }
            }

            void Note((Cell Cell, string PieceName) next, Cell touched)
            {
                if (before.TryAdd(next, (from, touched)) && isHere(next.Cell)) open.Enqueue(next);
            }
        }
        return null;

        HintPath Trace((Cell Cell, string PieceName) stop)
        {
            var stops = new Stack<Cell>();
            while (true)
            {
                stops.Push(stop.Cell);
                var (from, touched) = before[stop];
                if (from == start) return new HintPath(touched, stop.PieceName, [.. stops]);
                stop = from;
            }
        }
    }

    private bool IsDangerous(PieceArrival pieceArrival)
    {
        if (!dangers.TryGetValue(pieceArrival, out var found))
            dangers[pieceArrival] = found = others.Exists(piece => piece.Threatens(pieceArrival, board));
        return found;
    }

    bool IBoard.CanStandOn(Cell cell) => ((IBoard)board).CanStandOn(cell);

    bool IBoard.IsOnSeparateBoard(Cell cell) => ((IBoard)board).IsOnSeparateBoard(cell);

    bool IBoard.Contains(IBoardPiece piece) => true;

    void IBoard.AddOccupants(Cell cell, ref CellOccupants occupants)
    {
        if (cell == walker.Cell) return;
        ((IBoard)board).AddOccupants(cell, ref occupants);
        foreach (var piece in unseen[cell]) occupants.Add(piece, false);
    }
}
