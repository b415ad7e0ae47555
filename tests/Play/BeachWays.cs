using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// The beach without pictures and time: where the child's piece can go, and what comes of it. It goes through everything that a child
/// can bring about and tells from where there would be no way on.
/// </summary>
public sealed class BeachWays : IBoard
{
    private readonly HashSet<Cell> ground;
    private readonly Dictionary<Cell, ThingPlan> things;
    private readonly List<ThingPlan> doors;
    private readonly HashSet<Cell> urchinBoard;
    private readonly HashSet<Cell> lighthouseBoard;
    private readonly ThingPlan crab;
    private readonly ThingPlan lighthouse;
    private readonly Cell start;

    private Situation now = null!;

    public BeachWays(TiledMap map)
    {
        var boards = BoardMap.Read(map).SelectMany(board => board.WithInner).ToArray();
        var all = boards.SelectMany(board => board.Things).ToArray();
        ground = [.. boards.SelectMany(board => board.Navigation)];
        // Who fights is gone when the fight is won.
        things = boards
            .SelectMany(board => board.Things
                .Where(thing => board.Rules is "" or "World" || thing.Template.StartsWith("beach/", StringComparison.Ordinal)))
            .Where(thing => thing.Template is not ("Leader" or "beach/crab" or "beach/octopus" or "Calling piece" or "beach/bucket"))
            .GroupBy(thing => thing.Cell).ToDictionary(same => same.Key, same => same.First());
        start = Find("Leader").Cell;
        Goal = Find("beach/gate").Cell + new Cell(-1, 0);
        crab = Find("beach/crab");
        lighthouse = Find("beach/lighthouse");
        doors = [.. all.Where(IsDoor).OrderBy(door => door.Template)];
        urchinBoard = [.. boards.First(board => board.Things.Any(thing => thing.Template == "beach/urchin")).Navigation];
        lighthouseBoard = [.. boards.First(board => board.Things.Contains(lighthouse)).Navigation];

        ThingPlan Find(string template) => all.Single(thing => thing.Template == template);
    }

    /// <summary>The doorstep of the gate.</summary>
    public Cell Goal { get; }

    public bool HasRook { get; set; }

    /// <summary>What is wrong with the map; nothing when a child can always get on.</summary>
    public IReadOnlyList<string> FindDeadEnds()
    {
        var faults = new List<string>();
        var purse = 0;
        foreach (var door in doors)
        {
            var ways = Explore();
            var reached = ways.Keys.Select(one => one.Leader).ToHashSet();
            foreach (var coin in things.Values.Where(thing => thing.Template == "items/coin" && reached.Contains(thing.Cell)).ToArray())
            {
                purse++;
                things.Remove(coin.Cell);
            }
            purse -= int.Parse(door.Settings.Text("price").Split(' ')[0]);
            if (purse < 0) faults.Add($"{door.Template} at {door.Cell} costs {-purse} coins more than lie before it.");
            faults.AddRange(
                FindStuck(ways, one => Math.Max(Math.Abs(one.X - door.Cell.X), Math.Abs(one.Y - door.Cell.Y)) <= 1, door.Template));
            things.Remove(door.Cell);
            HasRook |= door.Template.EndsWith("jail", StringComparison.Ordinal);
        }
        faults.AddRange(FindStuck(Explore(), one => one == Goal, "the gate"));
        return faults;
    }

    /// <summary>Somebody has paid there.</summary>
    public void Open(Cell door) => things.Remove(door);

    /// <summary>Whether an urchin stood when the child first saw it.</summary>
    public bool StoodAtFirst(Cell urchin) => things[urchin].Settings.Flag("out", true);

    /// <summary>The first step of the shortest way to a place, or none when there is no way.</summary>
    public Cell? FindStep(Situation here, Func<Cell, bool> isThere)
    {
        var steps = new Dictionary<Situation, Cell>();
        var open = new Queue<Situation>([here]);
        while (open.TryDequeue(out var one))
        {
            now = one;
            foreach (var cell in ReachOf(one.Leader))
            {
                var next = Move(one, cell);
                if (next == here || !steps.TryAdd(next, one == here ? cell : steps[one])) continue;
                if (isThere(next.Leader)) return steps[next];
                open.Enqueue(next);
            }
        }
        return null;
    }

    bool IBoard.CanStandOn(Cell cell) => ground.Contains(cell);

    bool IBoard.Holds(IBoardPiece piece) => true;

    void IBoard.Look(Cell cell, ref CellOccupants occupants)
    {
        if (cell == now.Leader) occupants.Add(new Piece(cell, ChessPieces.PlayerTeam), false);
        if (cell == crab.Waypoints[now.Crab]) occupants.Add(new Piece(cell, ChessPieces.WhiteTeam), false);
        if (!things.TryGetValue(cell, out var thing) || now.IsDark && thing == lighthouse) return;
        occupants.Add(thing.Template is "beach/sleeper" or "beach/lighthouse"
            ? new Piece(cell, ChessPieces.WhiteTeam)
            : new Piece(cell, "", IsThing: true, !thing.Template.Contains("rock", StringComparison.Ordinal)
                && thing.Template is not ("beach/castle-wall" or "beach/tall-grass" or "beach/gate") && !IsDoor(thing)), false);
    }

    private static bool IsDoor(ThingPlan thing) => thing.Template is "beach/door" or "beach/jail";

    private static IEnumerable<string> FindStuck(Dictionary<Situation, List<Situation>> ways, Func<Cell, bool> isThere, string where)
    {
        var before = ways.SelectMany(way => way.Value.Select(next => (next, way.Key))).ToLookup(pair => pair.next, pair => pair.Key);
        var fine = ways.Keys.Where(one => isThere(one.Leader)).ToHashSet();
        var open = new Queue<Situation>(fine);
        while (open.TryDequeue(out var one))
        {
            foreach (var earlier in before[one].Where(fine.Add)) open.Enqueue(earlier);
        }
        return ways.Keys.Where(one => !fine.Contains(one)).GroupBy(one => one.Leader)
            .Select(same => $"No way leads from {same.Key} to {where}: {same.First()}");
    }

    /// <summary>All situations that can come up, each with those that can follow it.</summary>
    private Dictionary<Situation, List<Situation>> Explore()
    {
        var ways = new Dictionary<Situation, List<Situation>>();
        var open = new Stack<Situation>([new Situation(start, crab.Waypoints.Count - 1, false, false, false)]);
        while (open.TryPop(out var one))
        {
            if (ways.ContainsKey(one)) continue;
            now = one;
            ways[one] = ReachOf(one.Leader).ConvertAll(cell => Move(one, cell));
            foreach (var next in ways[one]) open.Push(next);
        }
        return ways;
    }

    /// <summary>Wherever one of the child's pieces can go.</summary>
    private List<Cell> ReachOf(Cell leader) =>
    [
        .. Reach(leader, ChessPieces.PlayerTeam, ChessRules.King),
        .. HasRook ? Reach(leader, ChessPieces.PlayerTeam, ChessRules.Rook) : [],
    ];

    private List<Cell> Reach(Cell from, string team, BoardPieceMoveProvider rule)
    {
        var cells = new List<Cell>();
        rule.GetMoves(new Piece(from, team), this, 0, cells);
        return cells;
    }

    private Situation Move(Situation before, Cell to)
    {
        var thing = things.GetValueOrDefault(to);
        var areSwapped = before.AreUrchinsSwapped != urchinBoard.Contains(before.Leader);
        if (thing is { Template: "beach/jellyfish" }) return before;
        if (thing is { Template: "beach/urchin" } && thing.Settings.Flag("out", true) != areSwapped) return before;

        var next = before with { Leader = to, AreUrchinsSwapped = areSwapped, IsDark = before.IsDark || thing == lighthouse };
        if (to == crab.Waypoints[before.Crab])
        {
            if (!before.IsCrabFriendly) return before with { IsCrabFriendly = true };
            next = next with { Crab = Ahead(1), IsCrabFriendly = false };
        }
        else if (crab.Sensed.Contains(to))
        {
            if (to != crab.Waypoints[Ahead(1)]) next = next with { Crab = Ahead(1) };
            else if (!before.IsCrabFriendly) return before with { IsCrabFriendly = true };
            else next = next with { Crab = Ahead(2), IsCrabFriendly = false };
        }
        now = next;
        var isSeen = !next.IsDark && lighthouseBoard.Contains(to)
            && Reach(lighthouse.Cell, ChessPieces.WhiteTeam, ChessRules.Rook).Contains(to);
        now = before;
        return isSeen ? before : next;

        int Ahead(int steps) => (before.Crab + steps) % crab.Waypoints.Count;
    }

    /// <summary>Where everybody is, and who is how.</summary>
    /// <param name="Leader">The child's piece.</param>
    /// <param name="Crab">The place on its way where the crab is.</param>
    /// <param name="IsCrabFriendly">It has just pinched somebody.</param>
    /// <param name="AreUrchinsSwapped">Those stand who hid at first.</param>
    /// <param name="IsDark">The lighthouse is taken.</param>
    public sealed record Situation(Cell Leader, int Crab, bool IsCrabFriendly, bool AreUrchinsSwapped, bool IsDark);

    private sealed record Piece(Cell Cell, string Team, bool IsThing = false, bool Walkable = false) : IBoardPiece
    {
        public BoardPieceType? Type => IsThing ? BoardPieceType.Interactive : BoardPieceType.Chess;

        public string PieceName => "";

        public bool Eatable => !IsThing;

        public bool HasMoved => true;
    }
}
