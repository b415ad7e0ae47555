/*
 * Lays elements out in equal cells, row by row from the top left. Measure reports the size that
 * the grid needs, and Place then positions each element. Both get the cell size from Cell and the
 * column count from Across, so they must keep using the same rules or the measured size won't
 * match the placement.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Arranges its elements in rows of equal cells, with a fixed number of columns or as many as fit.</summary>
public sealed class Grid(int columns = 0, float gap = 16, string? name = null) : Layout(gap, name)
{
    /// <summary>Number of columns; 0 for as many as fit.</summary>
    public int Columns { get; set => Set(ref field, value); } = columns;

    /// <summary>Size of a cell; null uses the size of the largest element.</summary>
    public Vector2? CellSize { get; set => Set(ref field, value); }

    /// <summary>Space between rows; null uses <see cref="Layout.Gap"/>.</summary>
    public float? LineGap { get; set => Set(ref field, value); }

    /// <summary>Whether to centre an incomplete last row.</summary>
    public bool CentresRest { get; set => Set(ref field, value); }

    private Vector2 Gaps => new(Gap, LineGap ?? Gap);

    protected override Vector2 Measure(float? width)
    {
        if (Placed.Count == 0) return new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);
        var cell = Cell();
        var across = Across(width, cell);
        var lines = (Placed.Count + across - 1) / across;
        across = Math.Min(across, Placed.Count);
        // Counts one gap per cell and takes the surplus one off. Five 100 by 50 cells, three
        // across with gaps of 16, give two lines and 3 * 116 - 16 = 332 by 2 * 66 - 16 = 116, plus
        // padding.
        return new Vector2(across, lines) * (cell + Gaps) - Gaps + new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);
    }

    protected override void Place(Vector2 size, SKRect padding)
    {
        var cell = Cell();
        var across = Across(size.X, cell);
        var lines = (Placed.Count + across - 1) / across;
        var free = size - new Vector2(padding.Left + padding.Right, padding.Top + padding.Bottom)
            - new Vector2(Math.Min(across, Placed.Count), lines) * (cell + Gaps) + Gaps;
        // Half the number of empty cells in the last row: five elements in three columns shift it
        // by 0.5 cells. A single row needs no shift, because the free width already counts only
        // its own elements.
        var rest = CentresRest && lines > 1 ? (lines * across - Placed.Count) / 2f : 0;
        for (var i = 0; i < Placed.Count; i++)
        {
            var corner = new Vector2(padding.Left + free.X * Align.X, padding.Top + free.Y * (1 - Align.Y))
                + new Vector2(i % across + (i / across == lines - 1 ? rest : 0), i / across) * (cell + Gaps);
            var wanted = Placed[i].PreferredSize(cell.X);
            if (CellSize is not null || Placed[i].FillsX) wanted.X = cell.X;
            if (CellSize is not null || Placed[i].FillsY) wanted.Y = cell.Y;
            Placed[i].Arrange(SKRect.Create(corner.X + (cell.X - wanted.X) / 2, corner.Y + (cell.Y - wanted.Y) / 2, wanted.X, wanted.Y));
        }
    }

    private Vector2 Cell()
    {
        if (CellSize is { } given) return given;
        var largest = Vector2.Zero;
        foreach (var element in Placed) largest = Vector2.Max(largest, element.PreferredSize(null));
        return largest;
    }

    private int Across(float? width, Vector2 cell)
    {
        if (Columns > 0) return Columns;
        if (width is null) return Math.Max(Placed.Count, 1);
        // Adding one gap makes each cell take exactly cell plus gap: a width of 332 gives 348.01 /
        // 116, so 3. The 0.01 keeps a rounding error from losing a column that just fits.
        return Math.Max(1, (int)((width.Value - Padding.Left - Padding.Right + Gap + 0.01f) / (cell.X + Gap)));
    }
}
