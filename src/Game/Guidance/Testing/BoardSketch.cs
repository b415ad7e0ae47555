using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>A board on the size of a stamp, by which one knows it again: its squares, and in coral where somebody fights.</summary>
public sealed class BoardSketch : Element
{
    private static readonly SKColor Fight = new(0xe9, 0x6e, 0x55);

    private static readonly Dictionary<string, (SKColor Light, SKColor Dark)> Colours = new()
    {
        ["beach"] = (new(0xf7, 0xdc, 0x9f), new(0xe0, 0xb0, 0x70)),
        ["meadow"] = (new(0xc4, 0xd6, 0x78), new(0x93, 0xb5, 0x5a)),
        ["snow"] = (new(0xdc, 0xe8, 0xef), new(0xb4, 0xcc, 0xdc)),
        ["castle"] = (new(0xd9, 0xc9, 0xbb), new(0xb6, 0xa2, 0x97)),
    };

    private readonly (Cell Cell, bool IsFight)[] cells;
    private readonly (SKColor Light, SKColor Dark) ground;

    public BoardSketch(BoardPlan plan, string place) : base("Sketch")
    {
        // The inside of a house lies far away from it.
        cells = [.. plan.WithInner.Where(board => board == plan || !board.Interior).SelectMany(board => board.Navigation.Select(cell => (cell, board.Rules.Length > 0 && board != plan)))];
        ground = Colours.GetValueOrDefault(place, Colours["castle"]);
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
            paint.Color = (isFight ? Fight : (cell.X + cell.Y) % 2 == 0 ? ground.Dark : ground.Light).WithAlpha((byte)(255 * opacity));
            canvas.DrawRect(box.MidX + (cell.X - left - wide / 2f) * size, box.MidY - (cell.Y - bottom + 1 - high / 2f) * size, size, size, paint);
        }
    }
}
