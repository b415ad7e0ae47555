namespace Pawnhollow.Shelf;

/// <summary>
/// Auto-tile for ground. Selects and rotates one of fifteen pictures, depending on which of the eight neighbours are the same tile.
/// </summary>
public sealed record BoardTerrainTile(string Name, params string[] Pictures) : BoardTile(Name)
{
    /// <summary>Bit mask of equal neighbours for each unrotated picture, clockwise from the cell above.</summary>
    private static readonly int[] Shapes = [0, 1, 5, 7, 17, 21, 23, 29, 31, 85, 87, 95, 119, 127, 255];

    /// <summary>Neighbour offsets, clockwise from the cell above.</summary>
    private static readonly Cell[] Clockwise = [new(0, 1), new(1, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, -1), new(-1, 0),
        new(-1, 1)];

    public override bool DependsOnNeighbours => true;

    public override Tile? Draw(BoardLayerRenderer layer, Cell cell)
    {
        var mask = 0;
        for (var i = 0; i < 8; i++)
        {
            if (IsSame(i) && (i % 2 == 0 || IsSame(i - 1) && IsSame(i + 1))) mask |= 1 << i;
        }
        for (var turns = 0; turns < 4; turns++)
        {
            var index = Array.IndexOf(Shapes, Turn(mask, turns));
            if (index < 0) continue;
            return index < Pictures.Length ? new Tile(layer.Game.Content.Get<Picture>(Pictures[index])) { Turn = -90 * turns } : null;
        }
        return null;

        bool IsSame(int side) => ReferenceEquals(layer[cell + Clockwise[side & 7]], this);
    }

    /// <summary>Rotates the bit mask of neighbours by a number of quarter turns anticlockwise.</summary>
    private static int Turn(int mask, int turns) => (mask >> 2 * turns | mask << 8 - 2 * turns) & 255;
}
