namespace Pawnhollow;

/// <summary>Lays out what a plan says was painted: a tile map for each layer, and the edges of the land.</summary>
internal sealed class BoardPainter(Catalogue content)
{
    private static readonly Dictionary<string, int> Orders = new() { ["Ground"] = -60, ["GroundOver"] = -50 };

    private readonly Coast outside = new();

    public void Paint(BoardRenderer board, BoardPlan plan, Thing layers)
    {
        board.Coast = plan.Interior ? new Coast() : outside;
        foreach (var layer in plan.Layers) layers.Add(PaintLayer(board, layer));
        // Edges lie on the corners of the squares.
        layers.Add(new Thing("Edges", board.Edges) { Position = new(-0.5f, 0.5f * Units.CellDepth) });
    }

    private Thing PaintLayer(BoardRenderer board, MapTiles layer)
    {
        var renderer = new BoardLayerRenderer { Board = board };
        foreach (var (cell, tile) in layer.Cells)
        {
            if (tile.Class.Length > 0 && content.Find<BoardTile>(tile.Class) is { } found) renderer[cell] = found;
        }
        if (layer.Name == "Ground") board.Coast!.Add(renderer);
        return new Thing(layer.Name, new TileMap { Order = Orders.GetValueOrDefault(layer.Name, -30) }, renderer);
    }
}
