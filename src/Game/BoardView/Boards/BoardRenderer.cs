using System.Numerics;

namespace Pawnhollow;

/// <summary>Draws a board layer by layer, and sorts the objects on it.</summary>
public sealed class BoardRenderer : Component
{
    /// <summary>Sorting order of the seabed: right below the shorelines of all boards, so that both are cached as one picture.</summary>
    private const int SeabedOrder = -71;

    private readonly List<BoardLayerRenderer> layers = [];

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    [Self] public Board Board { get; private set; } = null!;

    /// <summary>Layers from bottom to top.</summary>
    public IReadOnlyList<BoardLayerRenderer> Layers => layers;

    /// <summary>Opacity of the board and everything on it, 0 to 1.</summary>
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

    /// <summary>Swaps light and dark cells.</summary>
    public bool NegativeGround { get; init; }

    /// <summary>All objects on the board, layer by layer.</summary>
    public IEnumerable<BoardObjectRenderer> ObjectRenderers => layers.SelectMany(layer => layer.ObjectRenderers);

    /// <summary>How the outer edge of the land is drawn.</summary>
    public BoardEdge Edge { get; init; }

    /// <summary>Pictures of the shores or cliffs, placed on the corners of the cells.</summary>
    internal TileMap Edges { get; } = new() { Order = BoardLayer.Edges.SortingOrder };

    /// <summary>Cells below the surface of the sea, drawn below its foam.</summary>
    internal TileMap Seabed { get; } = new() { Order = SeabedOrder };

    /// <summary>Shorelines with their water, below the land.</summary>
    internal List<Visual> Shorelines { get; } = [];

    /// <summary>Opacity of everything around the land, 0 to 1.</summary>
    internal float EdgeAlpha
    {
        get;
        set
        {
            field = Edges.Opacity = Seabed.Opacity = value;
            foreach (var foot in Shorelines) foot.Opacity = value;
        }
    } = 1;

    internal LandEdges? LandEdges { get; set; }

    /// <summary>Height above the ground of the world. Boards at different heights are sorted separately.</summary>
    internal float Height
    {
        get
        {
            var height = 0f;
            for (var gameObject = GameObject; gameObject is not null; gameObject = gameObject.Parent) height += gameObject.Elevation;
            return height;
        }
    }

    public BoardLayerRenderer? GetLayerRenderer(string name) => layers.Find(layer => layer.Layer.Name == name);

    /// <summary>Sorts an object into a layer. Its parent in the object tree stays the same.</summary>
    public void AddObjectRenderer(BoardObjectRenderer renderer, BoardLayer layer) => LayerOf(layer).Add(renderer);

    public void RemoveObjectRenderer(BoardObjectRenderer renderer, BoardLayer layer) => LayerOf(layer).Remove(renderer);

    /// <summary>Returns the object at a point of the world on the uppermost layer, or null.</summary>
    public BoardObjectRenderer? GetObjectRenderer(Vector2 point, bool includeSubBoards)
    {
        if (layers.LastOrDefault()?.GetObjectRenderer(point) is { } found) return found;
        return includeSubBoards
            ? Board.SubBoards.Select(board => board.Renderer?.GetObjectRenderer(point, includeSubBoards: true))
                .FirstOrDefault(one => one is not null)
            : null;
    }

    /// <summary>Returns the ground tile of a cell, or null if it has no ground.</summary>
    public BoardTile? GroundAt(Cell cell) => GetLayerRenderer(BoardLayer.Ground.Name)?[cell];

    internal void AddLayer(BoardLayerRenderer layer)
    {
        layers.Add(layer);
        layers.Sort((a, b) => a.Layer.SortingOrder.CompareTo(b.Layer.SortingOrder));
    }

    protected override void OnCreated()
    {
        Board.PieceAdded += joined => OnPieceAdded(joined.Piece);
        Board.PieceRemoved += left => OnPieceRemoved(left.Piece);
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
                if (one.IsAlive) one.FadeOpacity = horizon.GetOpacity(one.GameObject);
            }
        }
    }

    private void OnPieceAdded(BoardPiece piece)
    {
        if (piece.GameObject.Find<BoardObjectRenderer>() is not { } one) return;
        one.Layer ??= BoardLayer.Pieces;
        var layer = LayerOf(one.Layer);
        if (layer.ObjectRenderers.Contains(one)) return;
        layer.Add(one);
        one.Tile?.RefreshNeighbours(piece.Cell, layer);
    }

    private void OnPieceRemoved(BoardPiece piece)
    {
        if (piece.GameObject.Find<BoardObjectRenderer>() is not { Layer: { } layer } one) return;
        RemoveObjectRenderer(one, layer);
        one.Tile?.RefreshNeighbours(piece.Cell, LayerOf(layer));
    }

    private BoardLayerRenderer LayerOf(BoardLayer layer) => GetLayerRenderer(layer.Name)
        ?? throw new ArgumentException(
            $"Board {GameObject.Name} has no layer {layer.Name}. It has {string.Join(", ", layers.Select(one => one.Layer.Name))}");
}
