using System.Numerics;

namespace Pawnhollow;

/// <summary>One layer of a board: the tiles painted on it, and the objects that stand on it.</summary>
public sealed class BoardLayerRenderer(BoardRenderer board, BoardLayer layer) : Component
{
    private readonly Dictionary<Cell, BoardTile> tiles = [];
    private readonly List<BoardObjectRenderer> objects = [];
    private readonly List<Cell> moving = [];
    private bool isCreated;

    [Self] public TileMap Map { get; private set; } = null!;

    public BoardRenderer Board => board;

    public BoardLayer Layer => layer;

    /// <summary>What was painted.</summary>
    public IReadOnlyDictionary<Cell, BoardTile> Tiles => tiles;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<BoardObjectRenderer> ObjectRenderers => objects;

    /// <summary>Whether one sees its tiles. What stands on it is seen in any case.</summary>
    public bool Visible
    {
        get;
        set
        {
            field = value;
            if (isCreated) Map.Enabled = value;
        }
    } = true;

    /// <summary>From 0, unseen, to 1; for its tiles and everything on it.</summary>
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

    /// <summary>The tile on a square. Its neighbours choose their pictures anew when it changes.</summary>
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

    /// <summary>The object that stands right there; the first one that came.</summary>
    public BoardObjectRenderer? GetObjectRenderer(Vector2 point) =>
        objects.Find(one => one.IsAlive && Vector2.DistanceSquared(one.GameObject.WorldPosition, point) < 1e-10f);

    public BoardObjectRenderer? GetObjectRenderer(Cell cell) => GetObjectRenderer(cell.Centre);

    internal void Add(BoardObjectRenderer renderer)
    {
        objects.Add(renderer);
        renderer.Join(this);
    }

    internal void Remove(BoardObjectRenderer renderer)
    {
        if (objects.Remove(renderer)) renderer.Join(null);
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
        foreach (var cell in moving) Map[cell] = tiles[cell].Draw(this, cell);
    }

    private void Draw(Cell cell)
    {
        var tile = this[cell];
        var isSeabed = tile is { IsWater: true } && board.Edge == BoardEdge.Shore;
        var picture = tile?.Draw(this, cell);
        Map[cell] = isSeabed ? null : picture;
        if (layer == BoardLayer.Ground) board.Seabed[cell] = isSeabed ? picture : null;
        moving.Remove(cell);
        if (tile is { IsMoving: true }) moving.Add(cell);
    }
}
