namespace Pawnhollow;

/// <summary>
/// Finds safe paths for the player's piece on the boards as they are now. On the way it may change into other pieces that the player owns.
/// </summary>
/// <param name="player">The player's piece.</param>
/// <param name="board">The board on which it plays.</param>
/// <param name="isSearched">The cells to search. Only the last step may leave them.</param>
/// <param name="isFirstTouch">Whether the path may begin with a touch on this cell.</param>
internal sealed class PathFinder(BoardPiece player, Board board, Func<Cell, bool> isSearched, Func<Cell, bool> isFirstTouch) : IBoard
{
    private readonly List<BoardPiece> others = board.GetPieces(includeSubBoards: true).FindAll(piece => piece.Team != player.Team);

    /// <summary>
    /// Everything that can move the piece elsewhere, also on hidden boards such as the inside of a house: the path may lead through them.
    /// </summary>
    private readonly ITransporter[] transporters = [.. board.SelfAndSubBoards.SelectMany(one => one.Pieces).Where(piece => piece.GameObject.Active)
        .SelectMany(piece => piece.GameObject.All<ITransporter>())];

    private readonly Dictionary<PieceArrival, bool> dangers = [];

    /// <summary>The pieces on hidden boards, such as the inside of a house, or its surroundings while the player is inside.</summary>
    private readonly ILookup<Cell, BoardPiece> hiddenPieces = board.SelfAndSubBoards.Where(one => !one.IsShown).SelectMany(one => one.Pieces)
        .Where(piece => piece.GameObject.Active).ToLookup(piece => piece.Cell);

    /// <summary>Cells that would interrupt the path, such as gates to other worlds and shops. Only allowed as a goal.</summary>
    private readonly HashSet<Cell> detours = [.. board.GetPieces(includeSubBoards: true)
        .Where(piece => piece.GameObject.Find<BoardWorldTransitioner>() is not null || piece.GameObject.Find<BoardTradingSpot>()?.Trader is BoardShop)
        .Select(piece => piece.Cell)];

    /// <summary>Friendly pieces that can be captured, which makes them join the player.</summary>
    public IEnumerable<BoardPiece> Friends => others.Where(piece => piece is { IsFriend: true, Eatable: true });

    /// <summary>Attackers that can be captured themselves.</summary>
    public IEnumerable<BoardPiece> Attackers => others.Where(piece => piece.Eatable && piece.GameObject.Find<IThreat>() is not null);

    /// <summary>
    /// Finds a shortest path to a cell that satisfies <paramref name="isGoal"/>, by breadth-first search. The piece may change into
    /// <paramref name="changes"/>.
    /// </summary>
    public HintPath? Find(Func<Cell, bool> isGoal, params IEnumerable<BoardPieceConfig> changes)
    {
        BoardPieceSimulator[] scouts = [new(player), .. changes.Where(change => change.PieceName != player.PieceName)
            .Select(change => new BoardPieceSimulator(player) { PieceName = change.PieceName, MoveProviders = change.MoveProviders })];
        var start = (player.Cell, player.PieceName);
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
                // Depth 1 disables the look-ahead of the move rules: IsDangerous checks here whether a cell is safe.
                foreach (var touched in scout.ComputeMoves(this, 1))
                {
                    var pieceArrival = new PieceArrival(scout.PieceName, from.Cell, touched) { Current = player.Cell };
                    var to = transporters.Select(transporter => transporter.Carry(pieceArrival, board)).FirstOrDefault(cell => cell is not null) ?? touched;
                    if (to == player.Cell || before.ContainsKey((to, scout.PieceName)) || IsDangerous(pieceArrival)) continue;
                    if (from.Cell == player.Cell && !isFirstTouch(touched) || detours.Contains(to) && !isGoal(to)) continue;
                    Note((to, scout.PieceName), touched);
                    if (isGoal(to)) return Trace((to, scout.PieceName));
                }
            }

            void Note((Cell Cell, string PieceName) next, Cell touched)
            {
                if (before.TryAdd(next, (from, touched)) && isSearched(next.Cell)) open.Enqueue(next);
            }
        }
        return null;

        HintPath Trace((Cell Cell, string PieceName) stop)
        {
            var stops = new Stack<Cell>();
            var house = FindHouse(player.Cell);
            var isGoalHidden = FindHouse(stop.Cell) != house;
            while (true)
            {
                var (from, touched) = before[stop];
                if (isGoalHidden && FindHouse(stop.Cell) != house)
                {
                    // The player sees either the inside of a house or its surroundings. So the path ends at the door between them.
                    stops.Clear();
                    stops.Push(touched);
                }
                else stops.Push(stop.Cell);
                if (from == start) return new HintPath(touched, stop.PieceName, [.. stops]);
                stop = from;
            }
        }
    }

    /// <summary>The house or cave that contains a cell. Null if the cell is outdoors.</summary>
    private Board? FindHouse(Cell cell) => board.SelfAndSubBoards.FirstOrDefault(one => one.Interior && one.Cells.Contains(cell));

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
        if (cell == player.Cell) return;
        ((IBoard)board).AddOccupants(cell, ref occupants);
        foreach (var piece in hiddenPieces[cell]) occupants.Add(piece, false);
    }
}
