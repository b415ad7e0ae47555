using System.Numerics;

namespace Pawnhollow;

/// <summary>Draws one layer of a board: its tiles and the objects on it.</summary>
public sealed class BoardLayerRenderer(BoardRenderer board, BoardLayer layer) : Component
{
    private readonly Dictionary<Cell, BoardTile> tiles = [];
    private readonly List<BoardObjectRenderer> objects = [];
    private readonly List<Cell> animated = [];
    private bool isCreated;

    [Self] public TileMap Map { get; private set; } = null!;

    public BoardRenderer Board => board;

    public BoardLayer Layer => layer;

    public IReadOnlyDictionary<Cell, BoardTile> Tiles => tiles;

    /// <summary>Objects on the layer, in the order in which they were added.</summary>
    public IReadOnlyList<BoardObjectRenderer> ObjectRenderers => objects;

    /// <summary>Whether the tiles are shown. Does not affect the objects on the layer.</summary>
    public bool Visible
    {
        get;
        set
        {
            field = value;
            if (isCreated) Map.Enabled = value;
        }
    } = true;

    /// <summary>Opacity of the tiles and objects, 0 to 1.</summary>
    public float Alpha
    {
        get;
        set
        {
            field = value;
            if (isCreated) Map.Opacity = value;
            foreach (var one in objects) one.RefreshAlpha();
        }
    } = 1;

    /// <summary>The tile on a cell. Setting it also redraws the neighbours that depend on it.</summary>
    public BoardTile? this[Cell cell]
    {
        get => tiles.GetValueOrDefault(cell);
        set
        {
            var before = this[cell];
            if (before == value) return;
            if (value is null) tiles.Remove(cell);
            else tiles[cell] = value;
            if (!isCreated) return;
            Draw(cell);
            foreach (var near in NeighbourOffsets.Around)
            {
                if (this[cell + near] is { DependsOnNeighbours: true }) Draw(cell + near);
            }
            if (layer == BoardLayer.Ground) board.LandEdges?.Refresh(cell);
        }
    }

    /// <summary>Returns the object at exactly this point, or null. Of several, the first one added.</summary>
    public BoardObjectRenderer? GetObjectRenderer(Vector2 point) =>
        objects.Find(one => one.IsAlive && Vector2.DistanceSquared(one.GameObject.WorldPosition, point) < 1e-10f);

    public BoardObjectRenderer? GetObjectRenderer(Cell cell) => GetObjectRenderer(cell.Centre);

    internal void Add(BoardObjectRenderer renderer)
    {
        objects.Add(renderer);
        renderer.SetLayerRenderer(this);
    }

    internal void Remove(BoardObjectRenderer renderer)
    {
        if (objects.Remove(renderer)) renderer.SetLayerRenderer(null);
    }

    protected override void OnCreated()
    {
        isCreated = true;
        Map.Order = layer.OrderAt(board.Height);
        Map.Layer = layer.SortingLayer;
        Map.Opacity = Alpha;
        Map.Enabled = Visible;
        foreach (var cell in tiles.Keys) Draw(cell);
    }

    protected override void Update()
    {
        foreach (var cell in animated) Map[cell] = tiles[cell].Draw(this, cell);
    }

    private void Draw(Cell cell)
    {
        var tile = this[cell];
        var isSeabed = tile is { IsWater: true } && board.Edge == BoardEdge.Shore;
        var picture = tile?.Draw(this, cell);
        Map[cell] = isSeabed ? null : picture;
        if (layer == BoardLayer.Ground) board.Seabed[cell] = isSeabed ? picture : null;
        animated.Remove(cell);
        if (tile is { IsMoving: true }) animated.Add(cell);
    }
}
