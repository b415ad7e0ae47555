using System.Numerics;

namespace Pawnhollow;

/// <summary>Turns plans into boards with everything on them. They come to life when they are added to a scene.</summary>
public sealed class BoardBuilder(Catalogue content)
{
    private readonly Dictionary<int, Thing> things = [];
    private readonly Dictionary<string, Board> boards = [];
    private readonly List<(Func<bool> Connect, string Missing)> links = [];
    private readonly BoardPainter painter = new(content);

    internal Catalogue Content => content;

    /// <summary>Builds boards that belong together, such as those of a map: they can point to each other.</summary>
    public static IReadOnlyList<Thing> Build(Catalogue content, params IEnumerable<BoardPlan> plans)
    {
        var builder = new BoardBuilder(content);
        var built = plans.Select(plan => builder.BuildBoard(plan).Thing).ToArray();
        builder.Connect();
        if (builder.links.Count > 0) throw new MapException(builder.links[0].Missing);
        return built;
    }

    internal void Link(Placement from, string setting, int id, Action<Thing> connect) => AddLink(
        () => things.GetValueOrDefault(id), connect,
        $"{from.StoredName} ({from.Plan.Template}): \"{setting}\" points to object {id}, which is not there.");

    internal void LinkBoard(Placement from, string setting, string name, Action<Board> connect) => AddLink(
        () => boards.GetValueOrDefault(name), connect,
        $"{from.StoredName} ({from.Plan.Template}): \"{setting}\" names the board {name}, which is not there.");

    private void AddLink<T>(Func<T?> find, Action<T> connect, string missing) where T : class => links.Add((() =>
    {
        if (find().Alive() is not { } target) return false;
        connect(target);
        return true;
    }, missing));

    /// <summary>Links whose target is gone wait until it is made again.</summary>
    private void Connect() => links.RemoveAll(link => link.Connect());

    private Board BuildBoard(BoardPlan plan)
    {
        var board = new Board { Composite = plan.Composite, Interior = plan.Interior, Navigation = plan.Navigation };
        var layers = new Thing("Layers");
        var renderer = new BoardRenderer { Edge = plan.Edge };
        var thing = new Thing(plan.Name, board, renderer) { layers, new Thing("SubBoards"), new Thing("Rulers"), new Thing("Cameras") };
        board.Navigable = plan.Navigable;
        boards[plan.Name] = board;
        painter.Paint(renderer, plan, layers);
        if (plan.Rules.Length > 0)
        {
            thing.Add(new BoardPieceSwitcher { Config = content.Find<PieceSwitcherConfig>("Leader") });
            thing.Add(new BoardController());
            thing.Child("Rulers")!.Add(content.Get<RulesTemplate>(plan.Rules)(plan));
        }
        BoardPainter.Container(renderer, BoardLayer.Pieces.Name, layers);
        foreach (var one in plan.Things) BuildThing(board, plan, one, BoardPainter.Container(renderer, one.Layer, layers));
        foreach (var sub in plan.SubBoards) board.AddBoard(BuildBoard(sub));
        return board;
    }

    private void BuildThing(Board board, BoardPlan plan, ThingPlan one, Thing layer)
    {
        var thing = Make(plan, one);
        layer.Add(thing);
        if (thing.Find<BoardPiece>() is { } piece) board.AddPiece(piece);
    }

    private Thing Make(BoardPlan plan, ThingPlan one)
    {
        var thing = content.Get<ThingTemplate>(one.Template)(new Placement(this, plan, one));
        // What has been fought for is made again as it was, for the next time.
        thing.Template = () =>
        {
            var again = Make(plan, one);
            Connect();
            return again;
        };
        if (one.Name.Length > 0) thing.Name = one.Name;
        var piece = thing.Find<BoardPiece>();
        if (piece is not null) piece.Cell = one.Cell;
        thing.Position = piece is null && one.Cells.Count > 1
            ? one.Cells.Aggregate(Vector2.Zero, (sum, cell) => sum + cell.Centre) / one.Cells.Count
            : one.Cell.Centre;
        if (one.Id > 0) things[one.Id] = thing;
        return thing;
    }
}
