using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>A filled polygon in the interface. Its corners move with its rectangle.</summary>
public sealed class Polygon : Element
{
    private readonly SKPaint paint = new() { IsAntialias = true };

    /// <param name="points">At least three corners, in order. (0, 0) is the lower left corner of the rectangle, (1, 1) the upper right
    /// one.</param>
    public Polygon(params IEnumerable<Vector2> points) : base() => NormalizedPoints = [.. points];

    /// <summary>The corners, relative to the rectangle. They may lie outside it and can be changed at any time.</summary>
    public List<Vector2> NormalizedPoints { get; }

    public SKColor Colour { get; set; } = SKColors.White;

    /// <summary>Returns the corners relative to the pivot, in canvas units with y upwards.</summary>
    public Vector2[] AbsolutePoints() => [.. NormalizedPoints.Select(point => (point - Pivot) * Size)];

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (NormalizedPoints.Count < 3) return;
        using var builder = new SKPathBuilder();
        builder.AddPoly([.. NormalizedPoints.Select(Place)], true);
        using var path = builder.Detach();
        paint.Color = Colour.WithAlpha((byte)(Colour.Alpha * opacity + 0.5f));
        canvas.DrawPath(path, paint);

        SKPoint Place(Vector2 point) => new(box.Left + point.X * box.Width, box.Bottom - point.Y * box.Height);
    }
}
