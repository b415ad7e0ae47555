namespace Pawnhollow;

/// <summary>Makes the layers of a board as its plan says: what was painted, and the edges of its land.</summary>
internal sealed class BoardLayerBuilder(Catalogue content)
{
    private readonly LandEdges outside = new();
    private readonly HashSet<(string, string)> missing = [];

    /// <summary>Puts the layers below the container of that name.</summary>
    public void Paint(BoardRenderer board, BoardDefinition definition, GameObject layers)
    {
        // From a cave the child does not see how the land outside goes on.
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

    /// <summary>The container of a layer; the board gets one when it has none yet.</summary>
    public static GameObject Container(BoardRenderer board, string name, GameObject layers) =>
        layers.Child(name) ?? AddLayer(board, BoardLayer.Named(name), layers).GameObject;

    /// <summary>The first of them is enough to find the others.</summary>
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
