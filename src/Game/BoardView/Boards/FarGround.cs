using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Lets the squares of a board run out into plain land before they come to the horizon, where they would end as at a table's edge.
/// </summary>
internal sealed class FarGround : Visual
{
    /// <summary>
    /// How far below the horizon squares begin to show, and are seen whole, in pixels of the window for which all is drawn.
    /// </summary>
    private static readonly (float From, float To) Fading = (56, 110);

    /// <summary>Covers also the sides of the squares, and their shadow.</summary>
    private static readonly SKRect Around = new(3, 3, 11, 24);

    private readonly SKPath shape;
    private readonly SKColor colour;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    /// <param name="cells">The squares.</param>
    /// <param name="colour">Of the plain land around them.</param>
    public FarGround(IEnumerable<Cell> cells, SKColor colour)
    {
        const float Depth = Units.CellDepth * Units.PixelsPerUnit;
        using var squares = new SKPathBuilder { FillType = SKPathFillType.Winding };
        foreach (var cell in cells)
        {
            var corner = new SKPoint(cell.X * Units.PixelsPerUnit, -(cell.Y + 1) * Depth);
            squares.AddRect(new SKRect(corner.X - Around.Left, corner.Y - Around.Top,
                corner.X + Units.PixelsPerUnit + Around.Right, corner.Y + Depth + Around.Bottom));
        }
        (shape, this.colour) = (squares.Detach(), colour);
        Order = BoardLayer.Edges.SortingOrder + 1;
        Opacity = 0;
    }

    public override SKRect Bounds => shape.Bounds;

    protected override void Draw(SKCanvas canvas)
    {
        if (horizon?.Line is not { } line || Game.Display.Camera is not { } camera) return;
        var scale = camera.View.Height * Units.PixelsPerUnit / Units.ReferenceSize.Y;
        var top = -line * Units.PixelsPerUnit;
        var (from, to) = (top + Fading.From * scale, top + Fading.To * scale);
        var strip = new SKRect(Bounds.Left, top, Bounds.Right, to);
        if (canvas.QuickReject(strip) || !strip.IntersectsWith(Bounds)) return;
        var shown = colour.WithAlpha((byte)(255 * Opacity));
        using var fade = SKShader.CreateLinearGradient(new(0, from), new(0, to), [shown, colour.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = fade, IsAntialias = true };
        canvas.Save();
        canvas.ClipRect(strip);
        canvas.DrawPath(shape, paint);
        canvas.Restore();
    }

    protected override void Destroyed() => shape.Dispose();
}
