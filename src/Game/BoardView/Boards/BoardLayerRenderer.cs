namespace Pawnhollow;

/// <summary>One painted layer of a board: it knows which tile lies where, and shows the picture that each chooses.</summary>
public sealed class BoardLayerRenderer : Component
{
    private readonly Dictionary<Cell, BoardTile> tiles = [];

    [Self] private readonly TileMap map = null!;
    private bool isCreated;

    public required BoardRenderer Board { get; init; }

    public IReadOnlyDictionary<Cell, BoardTile> Tiles => tiles;

    public BoardTile? this[Cell cell]
    {
        get => tiles.GetValueOrDefault(cell);
        set
        {
            if (value is null) tiles.Remove(cell);
            else tiles[cell] = value;
            if (!isCreated) return;
            map[cell] = value?.Draw(this, cell);
            Board.Coast?.Refresh(cell);
        }
    }

    protected override void Created()
    {
        isCreated = true;
        foreach (var (cell, tile) in tiles) map[cell] = tile.Draw(this, cell);
    }
}
