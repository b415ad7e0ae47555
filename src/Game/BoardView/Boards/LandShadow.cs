using SkiaSharp;

namespace Pawnhollow;

/// <summary>The shadow of a board that lies on other land like a thick sheet: one shape below all of its squares.</summary>
internal sealed class LandShadow : Visual
{
    private const float Depth = 20;
    private const float CornerRadius = 10;

    private static readonly SKPoint Shift = new(8, 6);
    private static readonly SKColor Colour = new(0x7a, 0x35, 0x30, 0x4c);

    private SKPath shape = new();

    public override SKRect Bounds => shape.Bounds;

    public void Cover(IEnumerable<Cell> cells)
    {
        using var union = new SKPath.OpBuilder();
        foreach (var cell in cells)
        {
            using var one = new SKPathBuilder();
            var corner = cell.Corner * Units.PixelsPerUnit;
            var top = -corner.Y - Units.CellDepth * Units.PixelsPerUnit;
            one.AddRect(SKRect.Create(corner.X + Shift.X, top + Shift.Y, Units.PixelsPerUnit, Units.CellDepth * Units.PixelsPerUnit + Depth));
            using var square = one.Detach();
            union.Add(square, SKPathOp.Union);
        }
        var joined = new SKPath();
        if (!union.Resolve(joined)) return;
        shape.Dispose();
        shape = joined;
        Changed();
    }

    protected override void Created() => Still = true;

    protected override void Draw(SKCanvas canvas)
    {
        using var round = SKPathEffect.CreateCorner(CornerRadius);
        using var paint = new SKPaint { Color = Colour, IsAntialias = true, PathEffect = round };
        canvas.DrawPath(shape, paint);
    }

    protected override void Destroyed() => shape.Dispose();
}
