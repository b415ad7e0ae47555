using System.Numerics;

namespace Pawnhollow;

/// <summary>Draws a board layer by layer, and keeps everything that stands on it in order.</summary>
public sealed class BoardRenderer : Component
{
    /// <summary>Right below the shores of all boards, so that both are kept as one picture.</summary>
    private const int SeabedOrder = -71;

    private readonly List<BoardLayerRenderer> layers = [];

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    [Self] public Board Board { get; private set; } = null!;

    /// <summary>From the lowest to the uppermost.</summary>
    public IReadOnlyList<BoardLayerRenderer> Layers => layers;

    /// <summary>From 0, unseen, to 1; for the board and everything on it.</summary>
    public float Alpha
    {
        get;
        set
        {
            field = value;
            foreach (var layer in layers) layer.Alpha = value;
            EdgeAlpha = value;
        }
    } = 1;

    /// <summary>Lets light and dark squares change places.</summary>
    public bool NegativeGround { get; init; }

    /// <summary>Everything that stands on the board, layer by layer.</summary>
    public IEnumerable<BoardObjectRenderer> ObjectRenderers => layers.SelectMany(layer => layer.ObjectRenderers);

    /// <summary>How its land ends.</summary>
    public BoardEdge Edge { get; init; }

    /// <summary>The shores or cliffs around its land, on the corners of the squares.</summary>
    internal TileMap Edges { get; } = new() { Order = BoardLayer.Edges.SortingOrder };

    /// <summary>The squares that one sees through the sea, below its foam.</summary>
    internal TileMap Seabed { get; } = new() { Order = SeabedOrder };

    /// <summary>The water or the shadow at the foot of its land.</summary>
    internal List<Visual> Feet { get; } = [];

    /// <summary>From 0 to 1; for all that surrounds its land.</summary>
    internal float EdgeAlpha
    {
        get;
        set
        {
            field = Edges.Opacity = Seabed.Opacity = value;
            foreach (var foot in Feet) foot.Opacity = value;
        }
    } = 1;

    internal LandEdges? LandEdges { get; set; }

    /// <summary>Above the ground of the world. Boards at different heights never mix.</summary>
    internal float Height
    {
        get
        {
            var height = 0f;
            for (var gameObject = GameObject; gameObject is not null; gameObject = gameObject.Parent) height += gameObject.Elevation;
            return height;
        }
    }

    /// <summary>The layer of this name, if the board has one.</summary>
    public BoardLayerRenderer? GetLayerRenderer(string name) => layers.Find(layer => layer.Layer.Name == name);

    /// <summary>Sorts an object among those of a layer. Where it lies in the tree stays as it was.</summary>
    public void AddObjectRenderer(BoardObjectRenderer renderer, BoardLayer layer) => LayerOf(layer).Add(renderer);

    public void RemoveObjectRenderer(BoardObjectRenderer renderer, BoardLayer layer) => LayerOf(layer).Remove(renderer);

    /// <summary>What stands at a point of the world, on the uppermost layer.</summary>
    public BoardObjectRenderer? GetObjectRenderer(Vector2 point, bool includeSubBoards)
    {
        if (layers.LastOrDefault()?.GetObjectRenderer(point) is { } found) return found;
        return includeSubBoards
            ? Board.SubBoards.Select(board => board.Renderer?.GetObjectRenderer(point, includeSubBoards: true))
                .FirstOrDefault(one => one is not null)
            : null;
    }

    /// <summary>What the squares are made of there; none where there is no ground.</summary>
    public BoardTile? GroundAt(Cell cell) => GetLayerRenderer(BoardLayer.Ground.Name)?[cell];

    internal void AddLayer(BoardLayerRenderer layer)
    {
        layers.Add(layer);
        layers.Sort((a, b) => a.Layer.SortingOrder.CompareTo(b.Layer.SortingOrder));
    }

    protected override void OnCreated()
    {
        Board.PieceAdded += joined => Join(joined.Piece);
        Board.PieceRemoved += left => Leave(left.Piece);
        Edges.Order = BoardLayer.Edges.OrderAt(Height);
        foreach (var layer in layers)
        {
            foreach (var one in layer.GameObject.AllBelow<BoardObjectRenderer>(includeInactive: true))
            {
                one.Layer ??= layer.Layer;
                if (!layer.ObjectRenderers.Contains(one)) layer.Add(one);
            }
        }
    }

    protected override void OnEnabled()
    {
        LandEdges?.Draw(this);
        foreach (var layer in layers)
        {
            foreach (var one in layer.ObjectRenderers) one.Tile?.SetUp(one, layer);
        }
    }

    protected override void LateUpdate()
    {
        if (horizon is null) return;
        foreach (var layer in layers)
        {
            foreach (var one in layer.ObjectRenderers)
            {
                if (one.IsAlive) one.Nearness = horizon.GetOpacity(one.GameObject);
            }
        }
    }

    private void Join(BoardPiece piece)
    {
        if (piece.GameObject.Find<BoardObjectRenderer>() is not { } one) return;
        one.Layer ??= BoardLayer.Pieces;
        var layer = LayerOf(one.Layer);
        if (layer.ObjectRenderers.Contains(one)) return;
        layer.Add(one);
        one.Tile?.RefreshNeighbours(piece.Cell, layer);
    }

    private void Leave(BoardPiece piece)
    {
        if (piece.GameObject.Find<BoardObjectRenderer>() is not { Layer: { } layer } one) return;
        RemoveObjectRenderer(one, layer);
        one.Tile?.RefreshNeighbours(piece.Cell, LayerOf(layer));
    }

    private BoardLayerRenderer LayerOf(BoardLayer layer) => GetLayerRenderer(layer.Name)
        ?? throw new ArgumentException(
            $"layer not found {layer.Name} on the board {GameObject.Name}; it has {string.Join(", ", layers.Select(one => one.Layer.Name))}");
}
