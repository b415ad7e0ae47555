namespace Pawnhollow;

/// <summary>Creates boards with their visuals. The base class creates only what the rules need.</summary>
public sealed class BoardBuilder(Catalogue content) : BoardFactory(content)
{
    private readonly BoardLayerBuilder builder = new(content);

    /// <inheritdoc cref="BoardFactory.Make(IEnumerable{BoardDefinition})"/>
    public static IReadOnlyList<GameObject> Build(Catalogue content, params IEnumerable<BoardDefinition> plans) => new BoardBuilder(content).Make(plans);

    protected override void Paint(GameObject board, BoardDefinition definition, GameObject layers)
    {
        var renderer = new BoardRenderer { Edge = definition.Edge, NegativeGround = definition.NegativeGround };
        board.Add(renderer);
        board.Add(new BoardOccluder());
        builder.Paint(renderer, definition, layers);
    }

    /// <summary>Applies the sorting offset "order" from the map.</summary>
    protected override void OnObjectMade(GameObject gameObject, ObjectDefinition definition)
    {
        if (definition.Settings.Int("order") is not 0 and var order && gameObject.Find<BoardObjectRenderer>() is { } renderer) renderer.SortOrderOffset = order;
    }

    protected override GameObject Layer(GameObject board, string name, GameObject layers) =>
        BoardLayerBuilder.Container(board.Get<BoardRenderer>(), name, layers);
}
