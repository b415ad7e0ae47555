namespace Pawnhollow.Shelf;

public static class BoardTileExtensions
{
    /// <summary>
    /// Selects the layer for a tile: the requested one if the tile prefers it, else a random preferred one. Null if there is none.
    /// </summary>
    /// <param name="tile">The tile to place.</param>
    /// <param name="potentialLayer">The requested layer, if any.</param>
    /// <param name="random">Selects one of several preferred layers.</param>
    /// <param name="strict">Return null instead of another layer than the requested one.</param>
    public static BoardLayer? GetPreferredLayer(this BoardTile tile, BoardLayer? potentialLayer, RandomNumbers random, bool strict = false)
    {
        if (potentialLayer is not null && tile.PreferredLayers.Contains(potentialLayer)) return potentialLayer;
        return strict || tile.PreferredLayers.Count == 0 ? null : random.Pick(tile.PreferredLayers);
    }
}
