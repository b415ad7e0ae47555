using SkiaSharp;

namespace Pawnhollow;

/// <summary>Translucent overlay on the cells of an inactive board.</summary>
internal sealed class InactiveBoardOverlay : Visual
{
    private static readonly SKColor Colour = new(0xff, 0xf3, 0xd8, 0x58);

    private readonly SKPath shape;

    public InactiveBoardOverlay(IEnumerable<Cell> cells)
    {
        using var squares = new SKPathBuilder();
        foreach (var cell in cells) squares.AddRect(PathGeometry.Square(cell));
        shape = squares.Detach();
        Order = BoardLayer.Edges.SortingOrder - 1;
        Opacity = 0;
    }

    public override SKRect Bounds => shape.Bounds;

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas)
    {
        if (canvas.TryRecord(shape.Bounds, look: 0, Opacity)) return;
        using var paint = new SKPaint { Color = Colour.WithAlpha((byte)(Colour.Alpha * Opacity)) };
        canvas.DrawPath(shape, paint);
    }

    protected override void OnDestroyed() => shape.Dispose();
}
