using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Turns plans into boards with everything on them. They come to life when they are added to a scene. What can't be made is
/// left out and marked, and the log names its place. One sees nothing of such a board: how it looks is added by those who show it.
/// </summary>
public class BoardMaker(Catalogue content)
{
    private readonly Dictionary<int, Thing> things = [];
    private readonly Dictionary<string, Board> boards = [];
    private readonly List<(Placement From, Func<bool> Connect, string Missing)> links = [];

    internal Catalogue Content => content;

    /// <summary>Makes boards that belong together, such as those of a map: they can point to each other.</summary>
    public IReadOnlyList<Thing> Make(params IEnumerable<BoardPlan> plans)
    {
        var made = plans.Select(plan => MakeBoard(plan).Thing).ToArray();
        Connect();
        foreach (var link in links.ToArray()) LeaveOut(link.From, link.Missing);
        return made;
    }

    internal void Link(Placement from, string setting, int id, Action<Thing> connect) => AddLink(
        from, () => things.GetValueOrDefault(id), connect, $"\"{setting}\" points to object {id}, which is not there.");

    internal void LinkBoard(Placement from, string setting, string name, Action<Board> connect) => AddLink(
        from, () => boards.GetValueOrDefault(name), connect, $"\"{setting}\" names the board {name}, which is not there.");

    /// <summary>Shows a board that has nothing on it yet.</summary>
    /// <param name="board">The object of the board.</param>
    /// <param name="plan">What it should look like.</param>
    /// <param name="layers">Where the objects go that show its layers.</param>
    protected virtual void Paint(Thing board, BoardPlan plan, Thing layers)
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
    protected virtual void Made(Thing thing, ThingPlan plan)
    {
    }

    private void AddLink<T>(Placement from, Func<T?> find, Action<T> connect, string missing) where T : class => links.Add((from, () =>
    {
        if (find().Alive() is not { } target) return false;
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

    private Board MakeBoard(BoardPlan plan)
    {
        var board = new Board { Composite = plan.Composite, Interior = plan.Interior, Navigation = plan.Navigation };
        var layers = new Thing("Layers");
        var thing = new Thing(plan.Name, board)
        {
            layers, new Thing("SubBoards"), new Thing("Rulers"),
        };
        board.Navigable = plan.Navigable;
        boards[plan.Name] = board;
        Paint(thing, plan, layers);
        foreach (var fault in plan.Faults) AddSign(plan, thing, "a setting of the board", fault);
        if (plan.Rules.Length > 0) AddRules(plan, thing);
        Layer(thing, BoardLayer.Pieces.Name, layers);
        foreach (var one in plan.Things)
            MakeThing(new Placement(this, plan, one, board, Layer(thing, one.Layer, layers)));
        foreach (var sub in plan.SubBoards) board.AddBoard(MakeBoard(sub));
        return board;
    }

    private void AddRules(BoardPlan plan, Thing board)
    {
        try
        {
            var rules = Template<RulesTemplate>(plan.Rules)(plan);
            board.Add(new BoardPieceSwitcher { Config = content.Find<PieceSwitcherConfig>("Leader") });
            board.Add(new BoardController());
            board.Child("Rulers")!.Add(rules);
        }
        catch (Exception exception)
        {
            AddSign(plan, board, "the rules of the board", exception.Message);
        }
    }

    private void AddSign(BoardPlan plan, Thing board, string what, string why)
    {
        var sign = MissingThing.Make(content, $"{plan.Map}, layer {plan.Name}: {what}", why);
        sign.Position = plan.Navigation.FirstOrDefault().Centre;
        board.Add(sign);
    }

    private void MakeThing(Placement placement)
    {
        try
        {
            if (placement.Plan.Fault is { } fault) throw new MapException(fault);
            var thing = Make(placement);
            placement.Layer.Add(thing);
            if (thing.Find<BoardPiece>() is { } piece) placement.On.AddPiece(piece);
        }
        catch (Exception exception)
        {
            LeaveOut(placement, exception.Message);
        }
    }

    private Thing Make(Placement placement)
    {
        var plan = placement.Plan;
        var thing = placement.Thing = Template<ThingTemplate>(plan.Template)(placement);
        // What has been fought for is made again as it was, for the next time.
        thing.Template = () =>
        {
            var again = Make(new Placement(this, placement.Board, plan, placement.On, placement.Layer));
            Connect();
            return again;
        };
        if (thing.Find<SaverBase>() is { } saver) (saver.Template, saver.TemplateName) = (plan.Template, thing.Name);
        if (plan.Name.Length > 0) thing.Name = plan.Name;
        var piece = thing.Find<BoardPiece>();
        if (piece is not null) (piece.Cell, piece.Kind) = (plan.Cell, plan.Template);
        thing.Position = piece is null ? Middle(plan) : plan.Cell.Centre;
        if (plan.Id > 0) things[plan.Id] = thing;
        Made(thing, plan);
        return thing;
    }

    private void LeaveOut(Placement placement, string why)
    {
        links.RemoveAll(link => link.From == placement);
        if (placement.Thing is { IsAlive: true } thing)
        {
            if (thing.Find<BoardPiece>() is { } piece && placement.On.Pieces.Contains(piece)) placement.On.RemovePiece(piece);
            thing.DestroyNow();
        }
        var sign = MissingThing.Make(content, placement.Where, why);
        sign.Position = Middle(placement.Plan);
        placement.Layer.Add(sign);
    }

    private T Template<T>(string name) where T : class => content.Find<T>(name) ?? throw new MapException(content.Explain<T>(name));

    private static Vector2 Middle(ThingPlan plan) => plan.Cells.Count > 1
        ? plan.Cells.Aggregate(Vector2.Zero, (sum, cell) => sum + cell.Centre) / plan.Cells.Count
        : plan.Cell.Centre;
}
