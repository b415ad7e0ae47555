using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

internal sealed class CellArea(IReadOnlySet<Cell> cells) : Area
{
    public override SKRect Bounds => cells.Count == 0 ? SKRect.Empty : new SKRect(
        cells.Min(cell => cell.X), cells.Min(cell => cell.Y) * Units.CellDepth,
        cells.Max(cell => cell.X) + 1, (cells.Max(cell => cell.Y) + 1) * Units.CellDepth);

    public override bool Contains(Vector2 point) => cells.Contains(Cell.At(point));
}
