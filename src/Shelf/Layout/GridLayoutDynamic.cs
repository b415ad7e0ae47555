using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// Resizes the cells of the grid on its object so that a fixed number of columns or rows fills it. With padding, only two fill it exactly.
/// </summary>
public sealed class GridLayoutDynamic : Component
{
    [Self] private readonly Grid grid = null!;

    /// <summary>Height of a cell relative to its width; with <see cref="Rows"/>, width relative to height.</summary>
    public float AspectRatioFactor { get; set; } = 1;

    /// <summary>Number of rows that fill the height. 0 to fill the width with the grid's columns.</summary>
    public int Rows { get; set; }

    protected override void OnStarted() => Refresh();

    protected override void LateUpdate() => Refresh();

    private void Refresh()
    {
        var padding = grid.Padding;
        if (Rows > 0)
        {
            var height = Share(grid.Height, Rows, grid.LineGap ?? grid.Gap, padding.Top + padding.Bottom);
            grid.CellSize = new Vector2(height * AspectRatioFactor, height);
        }
        else if (grid.Columns > 0)
        {
            var width = Share(grid.Width, grid.Columns, grid.Gap, padding.Left + padding.Right);
            grid.CellSize = new Vector2(width, width * AspectRatioFactor);
        }
    }

    private static float Share(float room, int count, float gap, float padding) =>
        Math.Max(0, room / count - gap * (count - 1) / count - padding / 2);
}
