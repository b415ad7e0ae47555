namespace Pawnhollow.Shelf;

public static class AreaExtensions
{
    /// <summary>The cells whose centre lies in the area, column by column.</summary>
    public static IEnumerable<Cell> CellsIn(this Area area)
    {
        var bounds = area.Bounds;
        var (low, high) = (Cell.At(new(bounds.Left, bounds.Top)), Cell.At(new(bounds.Right, bounds.Bottom)));
        for (var x = low.X; x <= high.X; x++)
        {
            for (var y = low.Y; y <= high.Y; y++)
            {
                if (area.Contains(new Cell(x, y).Centre)) yield return new Cell(x, y);
            }
        }
    }
}
