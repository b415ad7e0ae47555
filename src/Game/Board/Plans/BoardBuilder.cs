using System.Numerics;

namespace Pawnhollow;

/// <summary>Turns plans into boards with everything on them. They come to life when they are added to a scene.</summary>
public sealed class BoardBuilder(Catalogue content)
{
    private readonly Dictionary<int, Thing> things = [];
    private readonly Dictionary<string, Board> boards = [];
    private readonly List<Action> links = [];

    internal Catalogue Content => content;

    /// <summary>Builds boards that belong together, such as those of a map: they can point to each other.</summary>
    public static IReadOnlyList<Thing> Build(Catalogue content, params IEnumerable<BoardPlan> plans)
    {
        var builder = new BoardBuilder(content);
        var built = plans.Select(plan => builder.BuildBoard(plan).Thing).ToArray();
        foreach (var link in builder.links) link();
        return built;
    }

    internal void Link(Placement from, string setting, int id, Action<Thing> connect) => links.Add(() => connect(things.GetValueOrDefault(id)
        ?? throw new MapException($"{from.StoredName} ({from.Plan.Template}): \"{setting}\" points to object {id}, which is not there.")));

    internal void LinkBoard(Placement from, string setting, string name, Action<Board> connect) => links.Add(() => connect(
        boards.GetValueOrDefault(name) ?? throw new MapException(
            $"{from.StoredName} ({from.Plan.Template}): \"{setting}\" names the board {name}, but there are only {string.Join(", ", boards.Keys)}.")));

    private Board BuildBoard(BoardPlan plan)
    {
        var board = new Board { Composite = plan.Composite, Interior = plan.Interior, Navigation = plan.Navigation };
        var layers = new Thing("Layers");
        var thing = new Thing(plan.Name, board, new BoardRenderer()) { layers, new Thing("SubBoards"), new Thing("Rulers"), new Thing("Cameras") };
        board.Navigable = plan.Navigable;
        boards[plan.Name] = board;
        foreach (var layer in plan.Layers) layers.Add(new Thing(layer.Name));
        if (plan.Rules.Length > 0)
        {
            thing.Add(new BoardPieceSwitcher { Config = content.Find<PieceSwitcherConfig>("Leader") });
            thing.Add(new BoardController());
            thing.Child("Rulers")!.Add(content.Get<RulesTemplate>(plan.Rules)(plan));
        }
        foreach (var one in plan.Things) BuildThing(board, plan, one, layers);
        foreach (var sub in plan.SubBoards) board.AddBoard(BuildBoard(sub));
        return board;
    }

    private void BuildThing(Board board, BoardPlan plan, ThingPlan one, Thing layers)
    {
        var thing = content.Get<ThingTemplate>(one.Template)(new Placement(this, plan, one));
        if (one.Name.Length > 0) thing.Name = one.Name;
        thing.Position = thing.Find<BoardPiece>() is null && one.Cells.Count > 1
            ? one.Cells.Aggregate(Vector2.Zero, (sum, cell) => sum + cell.Centre) / one.Cells.Count
            : one.Cell.Centre;
        if (layers.Child(one.Layer) is null) layers.Add(new Thing(one.Layer));
        layers.Child(one.Layer)!.Add(thing);
        if (one.Id > 0) things[one.Id] = thing;
        if (thing.Find<BoardPiece>() is not { } piece) return;
        piece.Cell = one.Cell;
        board.AddPiece(piece);
    }
}
