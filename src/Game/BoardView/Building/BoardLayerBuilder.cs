namespace Pawnhollow;

/// <summary>Creates the layers of a board from its definition, and the edges of its land.</summary>
internal sealed class BoardLayerBuilder(Catalogue content)
{
    private readonly LandEdges outside = new();
    private readonly HashSet<(string, string)> missing = [];

    /// <summary>Adds the layers of a board to the given object.</summary>
    public void Paint(BoardRenderer board, BoardDefinition definition, GameObject layers)
    {
        // Interiors have edges of their own, since the land outside is not visible there.
        board.LandEdges = definition.Interior ? new LandEdges { IsInside = true } : outside;
        foreach (var land in definition.Land) board.LandEdges.Add(land);
        foreach (var painted in definition.Layers)
        {
            var layer = AddLayer(board, BoardLayer.Named(painted.Name), layers);
            layer.Visible = painted.Visible;
            foreach (var (cell, tile) in painted.Cells)
            {
                if (tile.Class.Length == 0) continue;
                if (content.Find<BoardTile>(tile.Class) is { } found) layer[cell] = found;
                else if (missing.Add((definition.Map, tile.Class))) layers.Add(Missing(definition, painted, cell, tile.Class));
            }
            if (layer.Layer == BoardLayer.Ground) board.LandEdges.Add(layer);
        }
        layers.Add(new GameObject("Seabed", board.Seabed));
        layers.Add(new GameObject(BoardLayer.Edges.Name, board.Edges) { Position = new(-0.5f, 0.5f * Units.CellDepth) });
    }

    /// <summary>Returns the object of a layer. Creates the layer if the board has none.</summary>
    public static GameObject Container(BoardRenderer board, string name, GameObject layers) =>
        layers.Child(name) ?? AddLayer(board, BoardLayer.Named(name), layers).GameObject;

    /// <summary>Creates a marker for an unknown tile, at its first cell only: that is enough to find the others.</summary>
    private GameObject Missing(BoardDefinition definition, MapTileLayer layer, Cell cell, string tile)
    {
        var place = $"{definition.Map}, layer {definition.Name}/{layer.Name}: the ground {tile}, first at {cell},";
        var sign = MissingObjectMarker.Make(content, place, content.Explain<BoardTile>(tile));
        sign.Position = cell.Centre;
        return sign;
    }

    private static BoardLayerRenderer AddLayer(BoardRenderer board, BoardLayer layer, GameObject layers)
    {
        var renderer = new BoardLayerRenderer(board, layer);
        layers.Add(new GameObject(layer.Name, new TileMap(), renderer));
        board.AddLayer(renderer);
        return renderer;
    }
}
