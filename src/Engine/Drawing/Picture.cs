using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A drawing, or a named group of one: "beach/things/rock-1", "beach/tiles#sand-light-1", and in other colours
/// "pieces/king@night". It is turned into pixels for the size at which it is shown. Get it from the catalogue.
/// </summary>
public sealed class Picture : IDisposable
{
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly PictureRenderer pictureRenderer;
    private readonly Lazy<SKPicture> shapes;
    private readonly Lazy<SKRect> bounds;
    private readonly Dictionary<SKSize, RasterCache> stretched = [];
    private readonly Lazy<RasterCache> rasters;
    private readonly SKRect? box;

    internal Picture(string name, PictureRenderer pictureRenderer, Func<SKPicture> draw, PictureData? data = null)
    {
        Name = name;
        this.pictureRenderer = pictureRenderer;
        shapes = new Lazy<SKPicture>(draw);
        bounds = new Lazy<SKRect>(() => data?.Bounds ?? shapes.Value.CullRect);
        rasters = new Lazy<RasterCache>(() => new RasterCache(shapes, Bounds));
        if (data is null) return;
        Pivot = data.Pivot is [var x, var y] ? new SKPoint(x, y) : default;
        Insets = data.Insets is [var left, var top, var right, var bottom] ? new SKRect(left, top, right, bottom) : default;
        if (data.Box is [var start, var up, var width, var height]) box = SKRect.Create(start, up, width, height);
    }

    public string Name { get; }

    /// <summary>What it covers, in its own units.</summary>
    public SKRect Bounds => bounds.Value;

    /// <summary>The thing itself, without shadow and glow: what is laid out and touched.</summary>
    public SKRect Box => box ?? Bounds;

    /// <summary>The point around which it turns.</summary>
    public SKPoint Pivot { get; }

    /// <summary>How much of each edge keeps its size when the rest is stretched.</summary>
    public SKRect Insets { get; }

    internal SKPicture Shapes => shapes.Value;

    /// <summary>Draws it in its own units, with the origin of the drawing at the origin of the canvas.</summary>
    public void Draw(SKCanvas canvas) => Draw(canvas, SKColors.White);

    /// <inheritdoc cref="Draw(SKCanvas)"/>
    public void Draw(SKCanvas canvas, SKColor tint, float opacity = 1) =>
        Draw(canvas, rasters.Value, tint, opacity);

    /// <summary>
    /// Draws it so that its <see cref="Box"/> fills this one. With <see cref="Insets"/> only the middle is stretched; a
    /// picture that has them only at its sides keeps its shape from top to bottom.
    /// </summary>
    public void Draw(SKCanvas canvas, SKRect box, SKColor tint, float opacity = 1)
    {
        var own = Box;
        if (own.IsEmpty || box.IsEmpty) return;
        var size = new SKSize(box.Width / own.Width, box.Height / own.Height);
        if (Insets is { Left: > 0 } or { Right: > 0 }) size.Width = Insets is { Top: 0, Bottom: 0 } ? size.Height : 1;
        if (Insets is { Top: > 0 } or { Bottom: > 0 }) size.Height = Insets is { Left: 0, Right: 0 } ? size.Width : 1;
        canvas.Save();
        canvas.Translate(box.Left - own.Left * size.Width, box.Top - own.Top * size.Height);
        canvas.Scale(size.Width, size.Height);
        var more = new SKSize(box.Width / size.Width - own.Width, box.Height / size.Height - own.Height);
        if (MathF.Abs(more.Width) < 0.01f && MathF.Abs(more.Height) < 0.01f) Draw(canvas, tint, opacity);
        else Draw(canvas, Stretched(more), tint, opacity);
        canvas.Restore();
    }

    /// <summary>Draws it a little larger, for those who breathe: its pixels are stretched, and not painted anew for each size.</summary>
    internal void DrawGrown(SKCanvas canvas, float size, float opacity)
    {
        var place = canvas.TotalMatrix;
        var raster = At(place.Size);
        canvas.Save();
        canvas.Scale(size / raster.Scale.X);
        var box = SKRect.Create(raster.Left, raster.Top, raster.Width, raster.Height);
        // Its edges move, but it stays where it is.
        if (canvas is DisplayList displayList) displayList.Record(box, raster.GetHashCode(), opacity, spot: new(place.TransX, place.TransY));
        else pictureRenderer.Draw(canvas, raster, Smooth, SKColors.White, opacity);
        canvas.Restore();
    }

    /// <summary>For pictures that came in while playing. Those of the catalogue belong to the game.</summary>
    public void Dispose()
    {
        Sweep(long.MaxValue);
        if (shapes.IsValueCreated) shapes.Value.Dispose();
    }

    /// <summary>The pixels for this many pixels to a unit, for those who draw them in a way of their own.</summary>
    internal Raster At(float scale) => rasters.Value.For(new Vector2(scale), pictureRenderer);

    /// <summary>Draws it into pixels of this size before anybody looks at it, from any thread.</summary>
    internal void Prepare(float scale, PrerenderCache cache)
    {
        if (rasters.Value.Prepare(new Vector2(scale)) is { } made) cache.Add(rasters.Value, made);
    }

    /// <summary>Frees the pixels that were not drawn since that frame.</summary>
    internal void Sweep(long frame)
    {
        if (rasters.IsValueCreated) rasters.Value.Sweep(frame);
        foreach (var one in stretched.Values) one.Sweep(frame);
    }

    private void Draw(SKCanvas canvas, RasterCache from, SKColor tint, float opacity)
    {
        if (opacity <= 0) return;
        var place = canvas.TotalMatrix;
        var isUpright = place is { SkewX: 0, SkewY: 0 };
        var scale = isUpright ? new Vector2(MathF.Abs(place.ScaleX), MathF.Abs(place.ScaleY)) : new Vector2(place.Size);
        if (scale.X < 0.001f || scale.Y < 0.001f) return;
        var raster = from.For(scale, pictureRenderer);
        if (isUpright && raster.Fits(scale))
        {
            // On whole pixels it is as sharp as it was drawn, and copied fastest.
            var at = pictureRenderer.IsOnPixels
                ? new SKPoint(PixelSnapping.At(place.TransX), PixelSnapping.At(place.TransY))
                : new SKPoint(place.TransX, place.TransY);
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(MathF.Sign(place.ScaleX), MathF.Sign(place.ScaleY), at.X, at.Y));
            pictureRenderer.Draw(canvas, raster, pictureRenderer.IsOnPixels ? SKSamplingOptions.Default : Smooth, tint, opacity);
        }
        else
        {
            canvas.Scale(1 / raster.Scale.X, 1 / raster.Scale.Y);
            pictureRenderer.Draw(canvas, raster, Smooth, tint, opacity);
        }
        canvas.SetMatrix(place);
    }

    /// <summary>The picture with a middle that is so much larger.</summary>
    private RasterCache Stretched(SKSize more)
    {
        if (stretched.TryGetValue(more, out var known)) return known;
        if (stretched.Count >= 16)
        {
            // Something is growing just now, and its sizes on the way will never be seen again.
            foreach (var old in stretched.Values) old.Clear();
            stretched.Clear();
        }
        return stretched[more] = new RasterCache(new Lazy<SKPicture>(() => Stretch(more)),
            new SKRect(Bounds.Left, Bounds.Top, Bounds.Right + more.Width, Bounds.Bottom + more.Height));
    }

    private SKPicture Stretch(SKSize more)
    {
        using var recorder = new SKPictureRecorder();
        var whole = new SKRect(Bounds.Left, Bounds.Top, Bounds.Right + more.Width, Bounds.Bottom + more.Height);
        var canvas = recorder.BeginRecording(whole);
        foreach (var (from, to, fromEnd, toEnd) in Parts(Bounds.Top, Bounds.Bottom, whole.Bottom, Insets.Top, Insets.Bottom))
        {
            foreach (var (left, toLeft, right, toRight) in Parts(Bounds.Left, Bounds.Right, whole.Right, Insets.Left, Insets.Right))
            {
                if (right <= left || toRight <= toLeft || fromEnd <= from || toEnd <= to) continue;
                canvas.Save();
                canvas.ClipRect(new SKRect(toLeft, to, toRight, toEnd));
                canvas.Translate(toLeft, to);
                canvas.Scale((toRight - toLeft) / (right - left), (toEnd - to) / (fromEnd - from));
                canvas.Translate(-left, -from);
                canvas.DrawPicture(shapes.Value);
                canvas.Restore();
            }
        }
        return recorder.EndRecording();
    }

    /// <summary>The first edge, the middle and the last edge: where each begins and ends, and where it shall.</summary>
    private static IEnumerable<(float From, float To, float FromEnd, float ToEnd)> Parts(
        float start, float end, float newEnd, float first, float last)
    {
        var room = newEnd - start;
        // Too small for both edges, they share what there is.
        var fit = first + last > room ? room / (first + last) : 1;
        yield return (start, start, start + first, start + first * fit);
        yield return (start + first, start + first * fit, end - last, newEnd - last * fit);
        yield return (end - last, newEnd - last * fit, end, newEnd);
    }
}
