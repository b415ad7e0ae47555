using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Draws a small preview of a board: its cells, with battle boards in coral.</summary>
public sealed class BoardThumbnail : Element
{
    private static readonly SKColor Fight = new(0xe9, 0x6e, 0x55);

    private readonly (Cell Cell, bool IsFight)[] cells;
    private readonly (SKColor Light, SKColor Dark) squares;

    public BoardThumbnail(BoardDefinition definition, (SKColor Light, SKColor Dark) squares) : base("Sketch")
    {
        // Leave out the interiors of houses: they are far away on the map, so everything else would be tiny.
        cells = [.. definition.SelfAndSubBoards.Where(board => board == definition || !board.Interior)
            .SelectMany(board => board.Navigation.Select(cell => (cell, board.Rules.Length > 0 && board != definition)))];
        this.squares = squares;
    }

    protected override Vector2 Measure(float? width) => new(80, 60);

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (cells.Length == 0) return;
        var (left, bottom) = (cells.Min(one => one.Cell.X), cells.Min(one => one.Cell.Y));
        var (wide, high) = (cells.Max(one => one.Cell.X) - left + 1, cells.Max(one => one.Cell.Y) - bottom + 1);
        var size = Math.Min(Math.Min(box.Width / wide, box.Height / high), 10);
        using var paint = new SKPaint();
        foreach (var (cell, isFight) in cells)
        {
            paint.Color = (isFight ? Fight : (cell.X + cell.Y) % 2 == 0 ? squares.Dark : squares.Light).WithAlpha((byte)(255 * opacity));
            canvas.DrawRect(box.MidX + (cell.X - left - wide / 2f) * size, box.MidY - (cell.Y - bottom + 1 - high / 2f) * size, size, size, paint);
        }
    }
}
