using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Turns plans into boards with everything on them. They come to life when they are added to a scene. What can't be made is
/// left out and marked, and the log names its place. One sees nothing of such a board: how it looks is added by those who show it.
/// </summary>
public class BoardFactory(Catalogue content)
{
    private readonly Dictionary<int, GameObject> things = [];
    private readonly Dictionary<string, Board> boards = [];
    private readonly List<(PlacementContext From, Func<bool> Connect, string Missing)> links = [];

    internal Catalogue Content => content;

    /// <summary>Makes boards that belong together, such as those of a map: they can point to each other.</summary>
    public IReadOnlyList<GameObject> Make(params IEnumerable<BoardDefinition> plans)
    {
        var made = plans.Select(definition => MakeBoard(definition).GameObject).ToArray();
        Connect();
        foreach (var link in links.ToArray()) LeaveOut(link.From, link.Missing);
        return made;
    }

    internal void Link(PlacementContext from, string setting, int id, Action<GameObject> connect) => AddLink(
        from, () => things.GetValueOrDefault(id), connect, $"\"{setting}\" points to object {id}, which is not there.");

    internal void LinkBoard(PlacementContext from, string setting, string name, Action<Board> connect) => AddLink(
        from, () => boards.GetValueOrDefault(name), connect, $"\"{setting}\" names the board {name}, which is not there.");

    /// <summary>Shows a board that has nothing on it yet.</summary>
    /// <param name="board">The object of the board.</param>
    /// <param name="definition">What it should look like.</param>
    /// <param name="layers">Where the objects go that show its layers.</param>
    protected virtual void Paint(GameObject board, BoardDefinition definition, GameObject layers)
    {
    }

    /// <summary>The object to which the things of a layer belong.</summary>
    protected virtual GameObject Layer(GameObject board, string name, GameObject layers)
    {
        if (layers.Child(name) is { } known) return known;
        var layer = new GameObject(name);
        layers.Add(layer);
        return layer;
    }

    /// <summary>Hears of each thing that was made, for what one sees of it.</summary>
    protected virtual void Made(GameObject gameObject, ObjectDefinition definition)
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
        var layers = new GameObject("Layers");
        var gameObject = new GameObject(definition.Name, board)
        {
            layers, new GameObject("SubBoards"), new GameObject("Rulers"),
        };
        board.Navigable = definition.Navigable;
        boards[definition.Name] = board;
        Paint(gameObject, definition, layers);
        foreach (var fault in definition.Errors) AddSign(definition, gameObject, "a setting of the board", fault);
        if (definition.Rules.Length > 0) AddRules(definition, gameObject);
        Layer(gameObject, BoardLayer.Pieces.Name, layers);
        foreach (var one in definition.Objects)
            MakeThing(new PlacementContext(this, definition, one, board, Layer(gameObject, one.Layer, layers)));
        foreach (var sub in definition.SubBoards) board.AddBoard(MakeBoard(sub));
        return board;
    }

    private void AddRules(BoardDefinition definition, GameObject board)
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

    private void AddSign(BoardDefinition definition, GameObject board, string what, string why)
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
            var gameObject = Make(placementContext);
            placementContext.Layer.Add(gameObject);
            if (gameObject.Find<BoardPiece>() is { } piece) placementContext.On.AddPiece(piece);
        }
        catch (Exception exception)
        {
            LeaveOut(placementContext, exception.Message);
        }
    }

    private GameObject Make(PlacementContext placementContext)
    {
        var definition = placementContext.Plan;
        var gameObject = placementContext.GameObject = Template<ObjectTemplate>(definition.Template)(placementContext);
        // What has been fought for is made again as it was, for the next time.
        gameObject.Template = () =>
        {
            var again = Make(new PlacementContext(this, placementContext.Board, definition, placementContext.On, placementContext.Layer));
            Connect();
            return again;
        };
        if (gameObject.Find<SaverBase>() is { } saver) (saver.Template, saver.TemplateName) = (definition.Template, gameObject.Name);
        if (definition.Name.Length > 0) gameObject.Name = definition.Name;
        var piece = gameObject.Find<BoardPiece>();
        if (piece is not null) (piece.Cell, piece.Kind) = (definition.Cell, definition.Template);
        gameObject.Position = piece is null ? Middle(definition) : definition.Cell.Centre;
        if (definition.Id > 0) things[definition.Id] = gameObject;
        Made(gameObject, definition);
        return gameObject;
    }

    private void LeaveOut(PlacementContext placementContext, string why)
    {
        links.RemoveAll(link => link.From == placementContext);
        if (placementContext.GameObject is { IsAlive: true } gameObject)
        {
            if (gameObject.Find<BoardPiece>() is { } piece && placementContext.On.Pieces.Contains(piece)) placementContext.On.RemovePiece(piece);
            gameObject.DestroyNow();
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
