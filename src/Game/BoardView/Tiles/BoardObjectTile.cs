namespace Pawnhollow;

/// <summary>
/// A tile that stands for an object with a picture, such as a marker or a piece of a wall. It is named after the picture, which
/// its rules may replace by one that fits the objects beside it.
/// </summary>
public record BoardObjectTile(string Name, params TilingRule[] Rules) : BoardTile(Name)
{
    /// <summary>Drawn as one sees it from the front of the board: it is never turned, wherever it points.</summary>
    public bool IsUpright { get; init; }

    /// <summary>Larger ones lie in front of others on the same layer.</summary>
    public int SortingOrderOffset { get; init; }

    public int ShadowSortingOrderOffset { get; init; }

    /// <summary>Chooses the picture of an object of this tile. Without a rule that fits, it keeps the one it has.</summary>
    public void SetUp(BoardObjectRenderer renderer, BoardLayerRenderer layer)
    {
        if (Rules.Length == 0 || renderer is not BoardSpriteRenderer sprite) return;
        var cell = Cell.At(renderer.GameObject.WorldPosition);
        var rule = Array.Find(Rules, rule => rule.Match(offset => layer.GetObjectRenderer(cell + offset)?.Tile == this) is not null);
        if (rule is not null) sprite.Body.Picture = layer.Game.Content.Get<Picture>(rule.PictureAt(cell, 0));
    }

    /// <summary>Lets the object on a cell and those around it choose again, after one of them came or went.</summary>
    public void RefreshNeighbours(Cell cell, BoardLayerRenderer layer)
    {
        if (Rules.Length == 0) return;
        foreach (var offset in NeighbourOffsets.Around.Append(default))
        {
            if (layer.GetObjectRenderer(cell + offset) is { Tile: { } tile } one) tile.SetUp(one, layer);
        }
    }
}
