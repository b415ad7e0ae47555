using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Creates boards with all objects on them. The objects start when the boards are added to a scene. What can't be created is replaced by a
/// marker, and the log names its place in the map. The boards are invisible: a derived class adds their graphics.
/// </summary>
public class BoardFactory(Catalogue content)
{
    private readonly Dictionary<int, GameObject> objects = [];
    private readonly Dictionary<string, Board> boards = [];
    private readonly List<(PlacementContext From, Func<bool> Connect, string Missing)> links = [];

    internal Catalogue Content => content;

    /// <summary>Creates boards that belong together, such as those of a map. Their objects can refer to each other.</summary>
    public IReadOnlyList<GameObject> Make(params IEnumerable<BoardDefinition> definitions)
    {
        var made = definitions.Select(definition => MakeBoard(definition).GameObject).ToArray();
        Connect();
        foreach (var link in links.ToArray()) ReplaceByMarker(link.From, link.Missing);
        return made;
    }

    internal void Link(PlacementContext from, string setting, int id, Action<GameObject> connect) => AddLink(
        from, () => objects.GetValueOrDefault(id), connect, $"\"{setting}\" points to object {id}, which is not there.");

    internal void LinkBoard(PlacementContext from, string setting, string name, Action<Board> connect) => AddLink(
        from, () => boards.GetValueOrDefault(name), connect, $"\"{setting}\" names the board {name}, which is not there.");

    /// <summary>Adds the graphics of a board before any object is placed on it.</summary>
    /// <param name="layers">Parent of the objects that draw the layers.</param>
    protected virtual void Paint(GameObject board, BoardDefinition definition, GameObject layers)
    {
    }

    /// <summary>Returns the parent of the objects on a layer.</summary>
    protected virtual GameObject Layer(GameObject board, string name, GameObject layers)
    {
        if (layers.Child(name) is { } existing) return existing;
        var layer = new GameObject(name);
        layers.Add(layer);
        return layer;
    }

    /// <summary>Called for each new object, so that a derived class can add its graphics.</summary>
    protected virtual void OnObjectMade(GameObject gameObject, ObjectDefinition definition)
    {
    }

    private void AddLink<T>(PlacementContext from, Func<T?> find, Action<T> connect, string missing) where T : class => links.Add((from, () =>
    {
        if (find().IfAlive() is not { } target) return false;
        connect(target);
        return true;
    }, missing));

    /// <summary>Connects all links whose target exists. The others wait until their target is created again.</summary>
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
                ReplaceByMarker(link.From, exception.Message);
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
        foreach (var error in definition.Errors) AddMarker(definition, gameObject, "a setting of the board", error);
        if (definition.Rules.Length > 0) AddRules(definition, gameObject);
        Layer(gameObject, BoardLayer.Pieces.Name, layers);
        foreach (var one in definition.Objects)
            MakeObject(new PlacementContext(this, definition, one, board, Layer(gameObject, one.Layer, layers)));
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
            AddMarker(definition, board, "the rules of the board", exception.Message);
        }
    }

    private void AddMarker(BoardDefinition definition, GameObject board, string what, string reason)
    {
        var marker = MissingObjectMarker.Make(content, $"{definition.Map}, layer {definition.Name}: {what}", reason);
        marker.Position = definition.Navigation.FirstOrDefault().Centre;
        board.Add(marker);
    }

    private void MakeObject(PlacementContext placementContext)
    {
        try
        {
            if (placementContext.Definition.Error is { } error) throw new MapException(error);
            var gameObject = Make(placementContext);
            placementContext.Layer.Add(gameObject);
            if (gameObject.Find<BoardPiece>() is { } piece) placementContext.ParentBoard.AddPiece(piece);
        }
        catch (Exception exception)
        {
            ReplaceByMarker(placementContext, exception.Message);
        }
    }

    private GameObject Make(PlacementContext placementContext)
    {
        var definition = placementContext.Definition;
        var gameObject = placementContext.GameObject = Template<ObjectTemplate>(definition.Template)(placementContext);
        // A battle uses this to create its pieces again, in their initial state.
        gameObject.Template = () =>
        {
            var copy = Make(new PlacementContext(
                this, placementContext.Board, definition, placementContext.ParentBoard, placementContext.Layer));
            Connect();
            return copy;
        };
        if (gameObject.Find<SaverBase>() is { } saver) saver.Template = definition.Template;
        if (definition.Name.Length > 0) gameObject.Name = definition.Name;
        var piece = gameObject.Find<BoardPiece>();
        if (piece is not null) (piece.Cell, piece.Kind) = (definition.Cell, definition.Template);
        gameObject.Position = piece is null ? GetCentre(definition) : definition.Cell.Centre;
        if (definition.Id > 0) objects[definition.Id] = gameObject;
        OnObjectMade(gameObject, definition);
        return gameObject;
    }

    private void ReplaceByMarker(PlacementContext placementContext, string reason)
    {
        links.RemoveAll(link => link.From == placementContext);
        if (placementContext.GameObject is { IsAlive: true } gameObject)
        {
            if (gameObject.Find<BoardPiece>() is { } piece && placementContext.ParentBoard.Pieces.Contains(piece))
                placementContext.ParentBoard.RemovePiece(piece);
            gameObject.DestroyNow();
        }
        var marker = MissingObjectMarker.Make(content, placementContext.Where, reason);
        marker.Position = GetCentre(placementContext.Definition);
        placementContext.Layer.Add(marker);
    }

    private T Template<T>(string name) where T : class => content.Find<T>(name) ?? throw new MapException(content.Explain<T>(name));

    private static Vector2 GetCentre(ObjectDefinition definition) => definition.Cells.Count > 1
        ? definition.Cells.Aggregate(Vector2.Zero, (sum, cell) => sum + cell.Centre) / definition.Cells.Count
        : definition.Cell.Centre;
}
