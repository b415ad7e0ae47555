namespace Pawnhollow.Tests;

/// <summary>
/// Searches all states of a chapter that a player can bring about, without running the game, and finds dead ends. Battles count as won.
/// Each board is searched separately, with its neighbours, because creatures react only to pieces on their own board.
/// </summary>
public sealed class ChapterStateSearch : IBoard
{
    private readonly Scene scene;
    private readonly int rows;
    private readonly HashSet<Cell>[] boards;
    private readonly PieceModel[] inhabitants;
    private readonly ILookup<Cell, BoardPiece> obstacles;
    private readonly Dictionary<string, BoardPieceSimulator> walkers;
    private readonly HashSet<Cell> opened = [];

    /// <summary>
    /// The cells of the battle boards that are not won yet, and the cells of the pieces there, which can't be captured from outside.
    /// </summary>
    private readonly HashSet<Cell> fields;
    private readonly HashSet<Cell> fighters;

    /// <summary>The cells of the current search, and the indices of the inhabitants that take part.</summary>
    private HashSet<Cell> ground = [];
    private int[] present = [];

    private SearchState now;

    /// <param name="scene">The chapter's scene.</param>
    /// <param name="testData">Describes the chapter and its creatures with rules of their own.</param>
    public ChapterStateSearch(Scene scene, ChapterTestData testData)
    {
        (this.scene, rows) = (scene, testData.Rows);
        var leader = scene.Find<BoardPiecePlayer>(includeInactive: true)!.BoardPiece;
        // Gates lead to other chapters.
        var gates = scene.All<BoardWorldTransitioner>().Select(CellOf).ToArray();
        boards = [.. scene.Find<BoardSequence>()!.Boards
            .Select(board => WithInner(board).SelectMany(one => one.Navigation).Except(gates).ToHashSet())];
        var fights = scene.All<BattleRuler>().Where(battle => !battle.IsOpenToWorld).Select(battle => battle.BattleBoard).ToArray();
        fields = [.. fights.SelectMany(board => board.Navigation)];
        fighters = [.. fights.SelectMany(board => board.Pieces)
            .Where(piece => piece.Type == BoardPieceType.Chess && piece.IsAwake).Select(piece => piece.Cell)];
        // The pieces of a battle are gone once it is won.
        var pieces = WithInner(scene.Find<Board>()!).SelectMany(board => board.Pieces
            .Where(piece => board.Ruler is not BattleRuler || piece.Type == BoardPieceType.Interactive))
            .Where(piece => piece != leader).ToArray();
        inhabitants = [.. pieces.Select(piece => testData.CreateModel(piece) ?? CreateGenericModel(piece))
            .OfType<PieceModel>().OrderBy(one => one.Piece.Type != BoardPieceType.Interactive)];
        var known = inhabitants.Select(one => one.Piece).ToHashSet();
        obstacles = pieces.Where(piece => piece.GameObject.Active && !known.Contains(piece)).ToLookup(piece => piece.Cell);
        walkers = scene.Game.Content.Get<PieceSwitcherConfig>("Leader").Pieces.ToDictionary(piece => piece.PieceName, piece =>
            new BoardPieceSimulator(leader) { PieceName = piece.PieceName, Team = piece.Team, MoveProviders = piece.MoveProviders, HasMoved = true });
        now = new SearchState(leader.Cell, string.Concat(inhabitants.Select(one => (char)('0' + one.CurrentState))));
        Pieces = [.. ChessPieces.Kinds.Where(kind => Count(kind.Value) > 0).Select(kind => kind.Key)];
    }

    /// <summary>The letters of the pieces that the player has.</summary>
    public HashSet<string> Pieces { get; }

    /// <summary>The index of the board that contains the cell, or -1.</summary>
    public int BoardOf(Cell cell) => Array.FindIndex(boards, board => board.Contains(cell));

    /// <summary>
    /// Returns the faults of the boards. Empty if the player can always reach the goal, and return to the previous board.
    /// </summary>
    public IReadOnlyList<string> FindDeadEnds(Func<Cell, bool> isGoal)
    {
        var faults = new List<string>();
        var coins = Count("coin");
        SearchState[] arrivals = [now];
        for (var number = 0; number < boards.Length; number++)
        {
            var (last, own, next) = (boards.ElementAtOrDefault(number - 1), boards[number], boards.ElementAtOrDefault(number + 1));
            LimitTo([own], last, next);
            var ways = OpenDoors(own, arrivals, ref coins, faults);
            // The neighbouring boards are searched without their inhabitants, so dead ends there don't count.
            var here = ways.Keys.Where(one => own.Contains(one.PlayerCell)).Concat(arrivals).ToHashSet();
            faults.AddRange(FindDeadStates(ways, here, one => next?.Contains(one.PlayerCell) ?? isGoal(one.PlayerCell), $"the end of board {number + 1}"));
            if (last is not null) faults.AddRange(FindDeadStates(ways, here, one => last.Contains(one.PlayerCell), $"the board before board {number + 1}"));
            if (next is null) break;
            var exits = ways.Where(way => own.Contains(way.Key.PlayerCell) && way.Value.Exists(one => next.Contains(one.PlayerCell)))
                .Select(way => way.Key).ToArray();
            // Only pieces that the player has at every exit are certain to be there on the next board.
            if (exits.Length > 0) Pieces.UnionWith(exits.Select(JoinedPiecesIn).Aggregate((some, others) => some.Intersect(others)));
            arrivals = [.. exits.Select(one => now with { PlayerCell = one.PlayerCell }).Distinct()];
        }
        return faults;
    }

    /// <summary>Returns the first move of the shortest path to a state, or null if there is no path.</summary>
    /// <param name="isThere">Returns true for the wanted state.</param>
    /// <param name="board">Index of the board on which the state occurs: that of the player's piece, or a neighbour.</param>
    /// <param name="canTouch">Returns whether the player can make this first move now.</param>
    public SearchMove? FindStep(Func<SearchState, bool> isThere, int board, Func<Cell, bool>? canTouch = null)
    {
        var here = now;
        LimitTo([boards[BoardOf(here.PlayerCell)], boards[board]]);
        var steps = new Dictionary<SearchState, SearchMove>();
        var open = new Queue<SearchState>([here]);
        while (open.TryDequeue(out var one))
        {
            foreach (var searchMove in StepsFrom(one))
            {
                if (one == here && canTouch?.Invoke(searchMove.To) == false) continue;
                var next = Apply(searchMove, one);
                if (next == here || !steps.TryAdd(next, one == here ? searchMove : steps[one])) continue;
                if (!isThere(next)) open.Enqueue(next);
                else
                {
                    now = here;
                    return steps[next];
                }
            }
        }
        now = here;
        return null;
    }

    /// <summary>The cell on which a door or a jail is paid.</summary>
    public Cell PaymentCellOf(BoardDoor door) => CellOf(scene.All<BoardTradingSpot>(includeInactive: true).SingleOrDefault(spot => spot.Trader == door)
        ?? throw new InvalidOperationException($"{door} needs one trading spot, on which the player pays."));

    /// <summary>The pieces that provide an item: the item itself, or a creature that drops it when captured.</summary>
    public IEnumerable<BoardPiece> SourcesOf(Item item) => scene.All<BoardPieceItem>()
        .Where(one => one is { Picked: false, IsPrize: false } && one.Item == item).Select(one => one.BoardPiece!)
        .Concat(inhabitants.Select(one => one.Piece).Where(piece => piece.IsAwake && piece.GameObject.Find<BoardPieceItemSpawner>()?.SpawnItem == item));

    /// <summary>Whether the player has taken or captured this piece in a state, or stands on its cell.</summary>
    public bool IsTaken(BoardPiece piece, SearchState one)
    {
        var number = Array.FindIndex(inhabitants, pieceModel => pieceModel.Piece == piece);
        var cell = number < 0 ? piece.Cell : inhabitants[number].CellIn(one[number]);
        return cell is null || cell == one.PlayerCell;
    }

    bool IBoard.CanStandOn(Cell cell) => ground.Contains(cell);

    bool IBoard.IsOnSeparateBoard(Cell cell) => fields.Contains(cell) && !fields.Contains(now.PlayerCell);

    bool IBoard.Contains(IBoardPiece piece) => true;

    void IBoard.AddOccupants(Cell cell, ref CellOccupants occupants)
    {
        if (cell == now.PlayerCell) occupants.Add(walkers["k"], false);
        foreach (var i in present)
        {
            // A piece that can be captured is gone once the player's piece is on its cell.
            if (cell == now.PlayerCell && inhabitants[i].Piece.Eatable) continue;
            if (inhabitants[i].CellIn(now[i]) == cell) occupants.Add(inhabitants[i].Piece, false);
        }
        if (opened.Contains(cell)) return;
        foreach (var piece in obstacles[cell]) occupants.Add(piece, false);
    }

    private static PieceModel? CreateGenericModel(BoardPiece piece)
    {
        if (piece.GameObject.Find<BoardTransitioner>() is { NewPosition: not null }) return new PassageModel(piece);
        return new GenericPieceModel(piece) is { AffectsMoves: true } one ? one : null;
    }

    private static IEnumerable<Board> WithInner(Board board) => board.SubBoards.SelectMany(WithInner).Prepend(board);

    private string NameOf(Cell cell) => ChapterDriver.NameOf(cell, rows);

    private static Cell CellOf(Component component) => Cell.At(component.GameObject.WorldPosition);

    /// <summary>Describes the states from which a wanted state can never be reached.</summary>
    private IEnumerable<string> FindDeadStates(
        Dictionary<SearchState, List<SearchState>> ways, HashSet<SearchState> counting, Func<SearchState, bool> isThere, string where)
    {
        var before = ways.SelectMany(way => way.Value.Select(next => (next, way.Key))).ToLookup(pair => pair.next, pair => pair.Key);
        var fine = ways.Keys.Where(isThere).ToHashSet();
        var open = new Queue<SearchState>(fine);
        while (open.TryDequeue(out var one))
        {
            foreach (var earlier in before[one].Where(fine.Add)) open.Enqueue(earlier);
        }
        return counting.Where(one => !fine.Contains(one)).GroupBy(one => one.PlayerCell)
            .Select(same => $"No path leads from {NameOf(same.Key)} to {where}: {same.First().States}");
    }

    private int Count(string item) => scene.Services.Get<InventorySystem>().Inventory.Count(scene.Game.Content.Get<Item>(item));

    /// <summary>Limits the search to these boards. Only the inhabitants of <paramref name="homes"/> take part.</summary>
    private void LimitTo(HashSet<Cell>[] homes, params HashSet<Cell>?[] around)
    {
        ground = [.. homes.Concat(around.OfType<HashSet<Cell>>()).SelectMany(cells => cells)];
        present = [.. Enumerable.Range(0, inhabitants.Length).Where(i => Array.Exists(homes, home =>
            home.Contains(inhabitants[i].Piece.Cell) || inhabitants[i].Piece.Sensor is { } sensor && home.Any(sensor.IsInSensors)))];
    }

    /// <summary>
    /// Opens the doors of a board, one after the other, and returns the states with all doors open. Adds a fault for each item, price
    /// or door that can't be reached or paid.
    /// </summary>
    private Dictionary<SearchState, List<SearchState>> OpenDoors(HashSet<Cell> board, SearchState[] arrivals, ref int coins, List<string> faults)
    {
        var closed = scene.All<BoardDoor>().Where(door => !door.Open && board.Contains(PaymentCellOf(door))).ToList();
        var items = scene.All<BoardPieceItem>().Where(item => item is { Picked: false, IsPrize: false } && board.Contains(CellOf(item))).ToList();
        while (true)
        {
            var ways = Explore(arrivals);
            var reached = ways.Keys.Select(one => one.PlayerCell).ToHashSet();
            coins += items.Count(item => item.Item!.Name == "coin" && reached.Contains(CellOf(item)));
            items.RemoveAll(item => reached.Contains(CellOf(item)));
            if (closed.Find(door => reached.Contains(PaymentCellOf(door))) is not { } next)
            {
                faults.AddRange(items.Select(item => $"The player can't reach {item.Item!.Name} at {NameOf(CellOf(item))}."));
                return ways;
            }
            foreach (var price in next.Payments)
            {
                if (price.Item.Name != "coin")
                {
                    var sources = SourcesOf(price.Item).ToArray();
                    faults.AddRange(FindDeadStates(ways, [.. arrivals], one => Array.Exists(sources, source => IsTaken(source, one)), price.Item.Name));
                    continue;
                }
                if (price.Amount > coins) faults.Add($"{next.GameObject.Name} at {NameOf(CellOf(next))} costs {price.Amount - coins} coins more than lie before it.");
                coins = Math.Max(0, coins - price.Amount);
            }
            faults.AddRange(FindDeadStates(ways, [.. arrivals], one => one.PlayerCell == PaymentCellOf(next), next.GameObject.Name));
            closed.Remove(next);
            opened.Add(CellOf(next));
            if (next is BoardJail jail) Pieces.Add(jail.PieceItem.Id);
        }
    }

    /// <summary>Returns all reachable states, each with its successors.</summary>
    private Dictionary<SearchState, List<SearchState>> Explore(IEnumerable<SearchState> starts)
    {
        var here = now;
        var ways = new Dictionary<SearchState, List<SearchState>>();
        var open = new Stack<SearchState>(starts);
        while (open.TryPop(out var one))
        {
            if (ways.ContainsKey(one)) continue;
            ways[one] = [.. StepsFrom(one).Select(searchMove => Apply(searchMove, one)).Distinct()];
            foreach (var next in ways[one]) open.Push(next);
        }
        now = here;
        return ways;
    }

    /// <summary>Returns all moves of the player's pieces from a state.</summary>
    private List<SearchMove> StepsFrom(SearchState here)
    {
        now = here;
        var steps = new List<SearchMove>();
        foreach (var piece in Pieces.Union(JoinedPiecesIn(here)))
        {
            var walker = walkers[piece];
            walker.Cell = here.PlayerCell;
            steps.AddRange(walker.ComputeMoves(this).Select(to => new SearchMove(this, piece, here.PlayerCell, to)));
        }
        if (!fields.Contains(here.PlayerCell)) steps.RemoveAll(searchMove => fighters.Contains(searchMove.To));
        return steps;
    }

    /// <summary>The letters of the pieces that have joined the player in this state.</summary>
    private IEnumerable<string> JoinedPiecesIn(SearchState one) => present.Select(i => inhabitants[i].JoinedPieceIn(one[i])).OfType<string>();

    /// <summary>Applies a move: the inhabitants react one after the other, until one of them sends the piece back.</summary>
    private SearchState Apply(SearchMove searchMove, SearchState before)
    {
        now = before with { PlayerCell = searchMove.To };
        foreach (var i in present)
        {
            var state = inhabitants[i].React(searchMove, now[i]);
            if (searchMove.IsRefused) return before.With(i, state);
            now = now.With(i, state);
            if (searchMove.CarriedTo is { } place) now = now with { PlayerCell = place };
        }
        return now;
    }
}
