using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Turns plans into boards with everything on them. They come to life when they are added to a scene. What can't be made is
/// left out and marked, and the log names its place. One sees nothing of such a board: how it looks is added by those who show it.
/// </summary>
public class BoardFactory(Catalogue content)
{
    private readonly Dictionary<int, Thing> things = [];
    private readonly Dictionary<string, Board> boards = [];
    private readonly List<(PlacementContext From, Func<bool> Connect, string Missing)> links = [];

    internal Catalogue Content => content;

    /// <summary>Makes boards that belong together, such as those of a map: they can point to each other.</summary>
    public IReadOnlyList<Thing> Make(params IEnumerable<BoardDefinition> plans)
    {
        var made = plans.Select(definition => MakeBoard(definition).Thing).ToArray();
        Connect();
        foreach (var link in links.ToArray()) LeaveOut(link.From, link.Missing);
        return made;
    }

    internal void Link(PlacementContext from, string setting, int id, Action<Thing> connect) => AddLink(
        from, () => things.GetValueOrDefault(id), connect, $"\"{setting}\" points to object {id}, which is not there.");

    internal void LinkBoard(PlacementContext from, string setting, string name, Action<Board> connect) => AddLink(
        from, () => boards.GetValueOrDefault(name), connect, $"\"{setting}\" names the board {name}, which is not there.");

    /// <summary>Shows a board that has nothing on it yet.</summary>
    /// <param name="board">The object of the board.</param>
    /// <param name="definition">What it should look like.</param>
    /// <param name="layers">Where the objects go that show its layers.</param>
    protected virtual void Paint(Thing board, BoardDefinition definition, Thing layers)
    {
    }

    /// <summary>The object to which the things of a layer belong.</summary>
    protected virtual Thing Layer(Thing board, string name, Thing layers)
    {
        if (layers.Child(name) is { } known) return known;
        var layer = new Thing(name);
        layers.Add(layer);
        return layer;
    }

    /// <summary>Hears of each thing that was made, for what one sees of it.</summary>
    protected virtual void Made(Thing thing, ObjectDefinition definition)
    {
    }

    private void AddLink<T>(PlacementContext from, Func<T?> find, Action<T> connect, string missing) where T : class => links.Add((from, () =>
    {
        if (find().IfAlive() is not { } target) return false;
        connect(target);
        return true;
    }, missing));

    /// <summary>Links whose target is gone wait until it is made again.</summary>
    private void Connect()
    {
        foreach (var link in links.ToArray())
        {
            try
            {
                if (link.Connect()) links.Remove(link);
            }
            catch (Exception exception)
            {
                LeaveOut(link.From, exception.Message);
            }
        }
    }

    private Board MakeBoard(BoardDefinition definition)
    {
        var board = new Board { Composite = definition.Composite, Interior = definition.Interior, Navigation = definition.Navigation };
        var layers = new Thing("Layers");
        var thing = new Thing(definition.Name, board)
        {
            layers, new Thing("SubBoards"), new Thing("Rulers"),
        };
        board.Navigable = definition.Navigable;
        boards[definition.Name] = board;
        Paint(thing, definition, layers);
        foreach (var fault in definition.Errors) AddSign(definition, thing, "a setting of the board", fault);
        if (definition.Rules.Length > 0) AddRules(definition, thing);
        Layer(thing, BoardLayer.Pieces.Name, layers);
        foreach (var one in definition.Objects)
            MakeThing(new PlacementContext(this, definition, one, board, Layer(thing, one.Layer, layers)));
        foreach (var sub in definition.SubBoards) board.AddBoard(MakeBoard(sub));
        return board;
    }

    private void AddRules(BoardDefinition definition, Thing board)
    {
        try
        {
            var rules = Template<RulesTemplate>(definition.Rules)(definition);
            board.Add(new BoardPieceSwitcher { Config = content.Find<PieceSwitcherConfig>("Leader") });
            board.Add(new BoardController());
            board.Child("Rulers")!.Add(rules);
        }
        catch (Exception exception)
        {
            AddSign(definition, board, "the rules of the board", exception.Message);
        }
    }

    private void AddSign(BoardDefinition definition, Thing board, string what, string why)
    {
        var sign = MissingObjectMarker.Make(content, $"{definition.Map}, layer {definition.Name}: {what}", why);
        sign.Position = definition.Navigation.FirstOrDefault().Centre;
        board.Add(sign);
    }

    private void MakeThing(PlacementContext placementContext)
    {
        try
        {
            if (placementContext.Plan.Error is { } fault) throw new MapException(fault);
            var thing = Make(placementContext);
            placementContext.Layer.Add(thing);
            if (thing.Find<BoardPiece>() is { } piece) placementContext.On.AddPiece(piece);
        }
        catch (Exception exception)
        {
            LeaveOut(placementContext, exception.Message);
        }
    }

    private Thing Make(PlacementContext placementContext)
    {
        var definition = placementContext.Plan;
        var thing = placementContext.Thing = Template<ObjectTemplate>(definition.Template)(placementContext);
        // What has been fought for is made again as it was, for the next time.
        thing.Template = () =>
        {
            var again = Make(new PlacementContext(this, placementContext.Board, definition, placementContext.On, placementContext.Layer));
            Connect();
            return again;
        };
        if (thing.Find<SaverBase>() is { } saver) (saver.Template, saver.TemplateName) = (definition.Template, thing.Name);
        if (definition.Name.Length > 0) thing.Name = definition.Name;
        var piece = thing.Find<BoardPiece>();
        if (piece is not null) (piece.Cell, piece.Kind) = (definition.Cell, definition.Template);
        thing.Position = piece is null ? Middle(definition) : definition.Cell.Centre;
        if (definition.Id > 0) things[definition.Id] = thing;
        Made(thing, definition);
        return thing;
    }

    private void LeaveOut(PlacementContext placementContext, string why)
    {
        links.RemoveAll(link => link.From == placementContext);
        if (placementContext.Thing is { IsAlive: true } thing)
        {
            if (thing.Find<BoardPiece>() is { } piece && placementContext.On.Pieces.Contains(piece)) placementContext.On.RemovePiece(piece);
            thing.DestroyNow();
        }
        var sign = MissingObjectMarker.Make(content, placementContext.Where, why);
        sign.Position = Middle(placementContext.Plan);
        placementContext.Layer.Add(sign);
    }

    private T Template<T>(string name) where T : class => content.Find<T>(name) ?? throw new MapException(content.Explain<T>(name));

    private static Vector2 Middle(ObjectDefinition definition) => definition.Cells.Count > 1
        ? definition.Cells.Aggregate(Vector2.Zero, (sum, cell) => sum + cell.Centre) / definition.Cells.Count
        : definition.Cell.Centre;
}
