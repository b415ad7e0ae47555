namespace Pawnhollow;

/// <summary>
/// The squares of a board, light and dark by turns. Boards that share a grid also share the turns. Several drawings of each
/// keep neighbours from looking the same.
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
