using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Lets the cells of the grid on its object grow and shrink with it: so many columns or rows always fill it.</summary>
public sealed class GridLayoutDynamic : Component
{
    [Self] private readonly Grid grid = null!;

    /// <summary>The height of a cell to its width, or with <see cref="Rows"/> its width to its height.</summary>
    public float AspectRatioFactor { get; set; } = 1;

    /// <summary>So many cells fill the height. 0 for grids whose columns fill the width.</summary>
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
