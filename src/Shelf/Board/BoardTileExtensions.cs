namespace Pawnhollow.Shelf;

public static class BoardTileExtensions
{
    /// <summary>The layer on which to draw what a tile stands for: a wanted one if the tile likes it, else any that it likes.</summary>
    /// <param name="tile">What is drawn.</param>
    /// <param name="potentialLayer">The wanted one, if any.</param>
    /// <param name="random">Chooses where the tile likes several.</param>
    /// <param name="strict">That one or none.</param>
    public static BoardLayer? GetPreferredLayer(this BoardTile tile, BoardLayer? potentialLayer, RandomNumbers random, bool strict = false)
    {
        if (potentialLayer is not null && tile.PreferredLayers.Contains(potentialLayer)) return potentialLayer;
        return strict || tile.PreferredLayers.Count == 0 ? null : random.Pick(tile.PreferredLayers);
    }
}
