using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// A chapter without time: where the child's piece can go from here, as any piece that the child has, and what comes of it. It goes through
/// everything that a child can bring about and tells from where there would be no way on. Fights count as won.
/// </summary>
public sealed class ChapterWays : IBoard
{
    private readonly Scene scene;
    private readonly Board world;
    private readonly Inhabitant[] inhabitants;
    private readonly ILookup<Cell, BoardPiece> obstacles;
    private readonly Dictionary<string, BoardPieceSimulator> walkers;
    private readonly HashSet<Cell> ground;
    private readonly HashSet<Cell> opened = [];

    /// <summary>The fields of the fights that have yet to be won, and where somebody stands there, whom nobody takes from outside.</summary>
    private readonly HashSet<Cell> fields;
    private readonly HashSet<Cell> fighters;

    private Situation now;

    /// <param name="scene">The chapter.</param>
    /// <param name="meet">Makes those who have a mind of their own.</param>
    /// <param name="within">Only these cells; without them all boards.</param>
    public ChapterWays(Scene scene, Func<BoardPiece, Inhabitant?> meet, IReadOnlySet<Cell>? within = null)
    {
        this.scene = scene;
        world = scene.Find<Board>()!;
        var leader = scene.Find<BoardPiecePlayer>(asleepToo: true)!.BoardPiece;
        ground = [.. WithInner(world).SelectMany(board => board.Navigation).Where(cell => within?.Contains(cell) != false)];
        var fights = scene.All<BattleRuler>().Where(battle => !battle.IsWon).Select(battle => battle.BattleBoard).ToArray();
        fields = [.. fights.SelectMany(board => board.Navigation)];
        fighters = [.. fights.SelectMany(board => board.Pieces)
            .Where(piece => piece.Type == BoardPieceType.Chess && piece.IsAwake).Select(piece => piece.Cell)];
        // Who fights is gone when the fight is won.
        var pieces = WithInner(world).SelectMany(board => board.Pieces
            .Where(piece => board.Ruler is not BattleRuler || piece.Type == BoardPieceType.Interactive))
            .Where(piece => piece != leader && within?.Contains(piece.Cell) != false).ToArray();
        inhabitants = [.. pieces.Select(piece => meet(piece) ?? Know(piece))
            .OfType<Inhabitant>().OrderBy(one => one.Piece.Type != BoardPieceType.Interactive)];
        var known = inhabitants.Select(one => one.Piece).ToHashSet();
        obstacles = pieces.Where(piece => piece.Thing.Active && !known.Contains(piece)).ToLookup(piece => piece.Cell);
        walkers = scene.Game.Content.Get<PieceSwitcherConfig>("Leader").Pieces.ToDictionary(piece => piece.PieceName, piece =>
            new BoardPieceSimulator(leader) { PieceName = piece.PieceName, Team = piece.Team, MoveProviders = piece.MoveProviders, HasMoved = true });
        now = new Situation(leader.Cell, string.Concat(inhabitants.Select(one => (char)('0' + one.Now))));
        Pieces = [.. ChessPieces.Kinds.Where(kind => Count(kind.Value) > 0).Select(kind => kind.Key)];
    }

    private static Inhabitant? Know(BoardPiece piece)
    {
        if (piece.Thing.Find<BoardTransitioner>() is { NewPosition: not null }) return new Passage(piece);
        return new Bystander(piece) is { Matters: true } one ? one : null;
    }

    public Situation Now => now;

    /// <summary>The letters of those that the child has.</summary>
    public HashSet<string> Pieces { get; }

    /// <summary>What is wrong with the boards; nothing when a child can always get on to the goal.</summary>
    public IReadOnlyList<string> FindDeadEnds(Func<Cell, bool> isGoal)
    {
        var faults = new List<string>();
        var start = now;
        var found = new HashSet<BoardPiece>();
        var closed = scene.All<BoardDoor>().Where(door => !door.Open).ToList();
        var purse = Count("coin");
        while (true)
        {
            var ways = Explore(start);
            var reached = ways.Keys.Select(one => one.Leader).ToHashSet();
            purse += scene.All<BoardPieceItem>().Where(item => item is { Picked: false, Item.Name: "coin" })
                .Count(item => item.BoardPiece is { } coin && reached.Contains(coin.Cell) && found.Add(coin));

            if (closed.Find(door => reached.Contains(SpotOf(door))) is not { } next)
            {
                faults.AddRange(FindStuck(ways, one => isGoal(one.Leader), "the goal"));
                faults.AddRange(scene.All<BoardPieceItem>().Where(item => item is { Picked: false, IsPrize: false } && !reached.Contains(CellOf(item)))
                    .Select(item => $"Nobody can reach {item.Item?.Name} at {CellOf(item)}."));
                return faults;
            }
            var price = next.Payments.Where(payment => payment.Item.Name == "coin").Sum(payment => payment.Amount);
            if (price > purse) faults.Add($"{next.Thing.Name} at {CellOf(next)} costs {price - purse} coins more than lie before it.");
            purse = Math.Max(0, purse - price);
            faults.AddRange(FindStuck(ways, one => one.Leader == SpotOf(next), next.Thing.Name));
            closed.Remove(next);
            opened.Add(CellOf(next));
            if (next is BoardJail jail) Pieces.Add(jail.PieceItem.Id);
        }
    }

    /// <summary>From where one could never bring this about; nothing when it is always possible.</summary>
    public IReadOnlyList<string> FindStuck(Func<Situation, bool> isThere, string what) => [.. FindStuck(Explore(now), isThere, what)];

    /// <summary>The first step of the shortest way to a place, and as what; none when there is no way.</summary>
    public Step? FindStep(Func<Situation, bool> isThere, Func<Cell, bool>? canTouch = null)
    {
        var here = now;
        var steps = new Dictionary<Situation, Step>();
        var open = new Queue<Situation>([here]);
        while (open.TryDequeue(out var one))
        {
            foreach (var step in StepsFrom(one))
            {
                if (one == here && canTouch?.Invoke(step.To) == false) continue;
                var next = Make(step, one);
                if (next == here || !steps.TryAdd(next, one == here ? step : steps[one])) continue;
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

    /// <summary>The place before a door or a jail where it is paid.</summary>
    public Cell SpotOf(BoardDoor door) => CellOf(scene.All<BoardTradingSpot>(asleepToo: true).Single(spot => spot.Trader == door));

    bool IBoard.CanStandOn(Cell cell) => ground.Contains(cell);

    bool IBoard.IsApart(Cell cell) => fields.Contains(cell) && !fields.Contains(now.Leader);

    bool IBoard.Holds(IBoardPiece piece) => true;

    void IBoard.Look(Cell cell, ref CellOccupants occupants)
    {
        if (cell == now.Leader) occupants.Add(walkers["k"], false);
        for (var i = 0; i < inhabitants.Length; i++)
        {
            // Whoever can be taken is gone once the child's piece is there.
            if (cell == now.Leader && inhabitants[i].Piece.Eatable) continue;
            if (inhabitants[i].CellIn(now[i]) == cell) occupants.Add(inhabitants[i].Piece, false);
        }
        if (opened.Contains(cell)) return;
        foreach (var piece in obstacles[cell]) occupants.Add(piece, false);
    }

    private int Count(string item) => scene.Services.Get<InventorySystem>().Inventory.Count(scene.Game.Content.Get<Item>(item));

    private static IEnumerable<Board> WithInner(Board board) => board.SubBoards.SelectMany(WithInner).Prepend(board);

    private static Cell CellOf(Component component) => Cell.At(component.Thing.WorldPosition);

    private static IEnumerable<string> FindStuck(Dictionary<Situation, List<Situation>> ways, Func<Situation, bool> isThere, string where)
    {
        var before = ways.SelectMany(way => way.Value.Select(next => (next, way.Key))).ToLookup(pair => pair.next, pair => pair.Key);
        var fine = ways.Keys.Where(isThere).ToHashSet();
        var open = new Queue<Situation>(fine);
        while (open.TryDequeue(out var one))
        {
            foreach (var earlier in before[one].Where(fine.Add)) open.Enqueue(earlier);
        }
        return ways.Keys.Where(one => !fine.Contains(one)).GroupBy(one => one.Leader)
            .Select(same => $"No way leads from {same.Key} to {where}: {same.First()}");
    }

    /// <summary>All situations that can come up, each with those that can follow it.</summary>
    private Dictionary<Situation, List<Situation>> Explore(Situation start)
    {
        var ways = new Dictionary<Situation, List<Situation>>();
        var open = new Stack<Situation>([start]);
        while (open.TryPop(out var one))
        {
            if (ways.ContainsKey(one)) continue;
            ways[one] = [.. StepsFrom(one).Select(step => Make(step, one)).Distinct()];
            foreach (var next in ways[one]) open.Push(next);
        }
        now = start;
        return ways;
    }

    /// <summary>Wherever one of the child's pieces can go.</summary>
    private List<Step> StepsFrom(Situation here)
    {
        now = here;
        var given = inhabitants.Select((one, i) => one.GivenIn(here[i])).OfType<string>();
        var steps = new List<Step>();
        foreach (var piece in Pieces.Concat(given))
        {
            var walker = walkers[piece];
            walker.Cell = here.Leader;
            steps.AddRange(walker.ComputeMoves(this).Select(to => new Step(this, piece, here.Leader, to)));
        }
        if (!fields.Contains(here.Leader)) steps.RemoveAll(step => fighters.Contains(step.To));
        return steps;
    }

    /// <summary>Everybody answers in turn, until somebody sends the piece back.</summary>
    private Situation Make(Step step, Situation before)
    {
        now = before with { Leader = step.To };
        for (var i = 0; i < inhabitants.Length; i++)
        {
            var state = inhabitants[i].Answer(step, now[i]);
            if (step.IsRefused) return before.With(i, state);
            now = now.With(i, state);
            if (step.CarriedTo is { } place) now = now with { Leader = place };
        }
        return now;
    }
}
