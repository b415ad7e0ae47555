using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A drawing, or a named group of one: "beach/things/rock-1", "beach/tiles#sand-light-1", and in other colours
/// "pieces/king@night". It is turned into pixels for the size at which it is shown. Get it from the catalogue.
/// </summary>
public sealed class Picture
{
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly Lazy<SKPicture> shapes;
    private readonly List<Raster> rasters = [];

    internal Picture(string name, Func<SKPicture> draw, SKRect? bounds, Func<string, float[]?> numbers)
    {
        Name = name;
        shapes = new Lazy<SKPicture>(draw);
        Bounds = bounds ?? shapes.Value.CullRect;
        Pivot = numbers("data-pivot") is [var x, var y] ? new SKPoint(x, y) : default;
        Box = numbers("data-box") is [var left, var top, var width, var height] ? SKRect.Create(left, top, width, height) : Bounds;
        Insets = numbers("data-insets") is [var l, var t, var r, var b] ? new SKRect(l, t, r, b) : default;
    }

    public string Name { get; }

    /// <summary>What it covers, in its own units.</summary>
    public SKRect Bounds { get; }

    /// <summary>The point around which it turns.</summary>
    public SKPoint Pivot { get; }

    /// <summary>The thing itself, without shadow and glow: what is laid out and touched.</summary>
    public SKRect Box { get; }

    /// <summary>How much of each edge never stretches.</summary>
    public SKRect Insets { get; }

    /// <summary>Draws it in its own units, with the origin of the drawing at the origin of the canvas.</summary>
    public void Draw(SKCanvas canvas, SKColor tint, float opacity = 1)
    {
        var place = canvas.TotalMatrix;
        var scale = MathF.Sqrt(MathF.Abs(place.ScaleX * place.ScaleY - place.SkewX * place.SkewY));
        if (scale < 0.001f || opacity <= 0) return;
        var raster = At(scale);
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)Math.Clamp(opacity * tint.Alpha + 0.5f, 0, 255)) };
        if (tint.WithAlpha(255) != SKColors.White) paint.ColorFilter = SKColorFilter.CreateBlendMode(tint.WithAlpha(255), SKBlendMode.Modulate);
        canvas.Save();
        if (place is { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 } && place.ScaleX == place.ScaleY)
        {
            // On whole pixels it is as sharp as it was drawn, and copied fastest.
            canvas.ResetMatrix();
            canvas.DrawImage(raster.Image, MathF.Round(place.TransX) + raster.Left, MathF.Round(place.TransY) + raster.Top, SKSamplingOptions.Default, paint);
        }
        else
        {
            canvas.Scale(1 / raster.Scale);
            canvas.DrawImage(raster.Image, raster.Left, raster.Top, Smooth, paint);
        }
        canvas.Restore();
    }

    /// <inheritdoc cref="Draw(SKCanvas, SKColor, float)"/>
    public void Draw(SKCanvas canvas) => Draw(canvas, SKColors.White);

    private Raster At(float scale)
    {
        if (rasters.Find(raster => raster.Scale == scale) is { } found) return found;
        var left = (int)MathF.Floor(Bounds.Left * scale);
        var top = (int)MathF.Floor(Bounds.Top * scale);
        var width = Math.Max((int)MathF.Ceiling(Bounds.Right * scale) - left, 1);
        var height = Math.Max((int)MathF.Ceiling(Bounds.Bottom * scale) - top, 1);
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Translate(-left, -top);
        surface.Canvas.Scale(scale);
        surface.Canvas.DrawPicture(shapes.Value);
        var made = new Raster(surface.Snapshot(), scale, left, top);
        rasters.Add(made);
        return made;
    }
}
