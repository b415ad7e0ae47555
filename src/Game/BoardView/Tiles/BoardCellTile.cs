namespace Pawnhollow;

/// <summary>
/// Tile of a checkered board, alternately light and dark. Boards on the same grid share the pattern. Several drawings of each colour add
/// variety.
/// </summary>
public sealed record BoardCellTile(string Name, IReadOnlyList<string> WhiteTiles, IReadOnlyList<string> BlackTiles) : BoardTile(Name)
{
    public override Tile? Draw(BoardLayerRenderer layer, Cell cell)
    {
        // A board with cliffs has no water below it.
        if (IsWater && layer.Board.Edge == BoardEdge.Cliff) return null;
        var isBlack = ((cell.X + cell.Y + (layer.Board.NegativeGround ? 1 : 0)) & 1) != 0;
        return new Tile(layer.Game.Content.Get<Picture>(CellHash.Pick(isBlack ? BlackTiles : WhiteTiles, cell)));
    }
}
