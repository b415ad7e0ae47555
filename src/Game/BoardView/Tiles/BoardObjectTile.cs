namespace Pawnhollow;

/// <summary>
/// A tile that represents an object with a picture, such as a marker or a part of a wall. Its name is that of the picture; rules can
/// replace it by one that fits the neighbours.
/// </summary>
public sealed record BoardObjectTile(string Name, params TilingRule[] Rules) : BoardTile(Name)
{
    /// <summary>Never rotates the picture, because it is drawn as seen from the front of the board.</summary>
    public bool IsUpright { get; init; }

    /// <summary>Added to the sorting order: higher values are in front of others on the same layer.</summary>
    public int SortingOrderOffset { get; init; }

    public int ShadowSortingOrderOffset { get; init; }

    /// <summary>Sets the picture of an object by the first matching rule. If none matches, the object keeps its picture.</summary>
    public void SetUp(BoardObjectRenderer renderer, BoardLayerRenderer layer)
    {
        if (Rules.Length == 0 || renderer is not BoardSpriteRenderer sprite) return;
        var cell = Cell.At(renderer.GameObject.WorldPosition);
        var rule = Array.Find(Rules, rule => rule.Match(offset => layer.GetObjectRenderer(cell + offset)?.Tile == this) is not null);
        if (rule is not null) sprite.Body.Picture = layer.Game.Content.Get<Picture>(rule.PictureAt(cell, 0));
    }

    /// <summary>Updates the pictures of the objects on and around a cell, after one was added or removed.</summary>
    public void RefreshNeighbours(Cell cell, BoardLayerRenderer layer)
    {
        if (Rules.Length == 0) return;
        foreach (var offset in NeighbourOffsets.Around.Append(default))
        {
            if (layer.GetObjectRenderer(cell + offset) is { Tile: { } tile } one) tile.SetUp(one, layer);
        }
    }
}
