using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A vector drawing, or a named group of one: "beach/things/rock-1", "beach/tiles#sand-light-1", and with another palette
/// "pieces/king@night". It is rasterised for each scale at which it is shown. Get it from the <see cref="Catalogue"/>.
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

    /// <summary>The area that it covers, in its own units.</summary>
    public SKRect Bounds => bounds.Value;

    /// <summary>The bounds of the object itself, without shadow and glow. Used for layout and hit tests.</summary>
    public SKRect Box => box ?? Bounds;

    /// <summary>The point around which it rotates.</summary>
    public SKPoint Pivot { get; }

    /// <summary>Width of the edges that keep their size when the picture is stretched (nine-slice scaling).</summary>
    public SKRect Insets { get; }

    internal SKPicture Shapes => shapes.Value;

    /// <summary>Draws it in its own units, with its origin at the origin of the canvas.</summary>
    public void Draw(SKCanvas canvas) => Draw(canvas, SKColors.White);

    /// <inheritdoc cref="Draw(SKCanvas)"/>
    public void Draw(SKCanvas canvas, SKColor tint, float opacity = 1) =>
        Draw(canvas, rasters.Value, tint, opacity);

    /// <summary>
    /// Draws it so that its <see cref="Box"/> fills the given one. With <see cref="Insets"/>, only the middle is stretched; a picture that
    /// has them only at its sides is first scaled to the height of the box.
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
        var extra = new SKSize(box.Width / size.Width - own.Width, box.Height / size.Height - own.Height);
        if (MathF.Abs(extra.Width) < 0.01f && MathF.Abs(extra.Height) < 0.01f) Draw(canvas, tint, opacity);
        else Draw(canvas, Stretched(extra), tint, opacity);
        canvas.Restore();
    }

    /// <summary>
    /// Draws it slightly larger, for pulsing animations. Scales the existing pixels instead of rendering new ones for each size.
    /// </summary>
    public void DrawEnlarged(SKCanvas canvas, float size, float opacity)
    {
        var matrix = canvas.TotalMatrix;
        var raster = At(matrix.Size);
        canvas.Save();
        canvas.Scale(size / raster.Scale.X);
        var box = SKRect.Create(raster.Left, raster.Top, raster.Width, raster.Height);
        // Record the origin as its position: only the edges move, which does not count as motion.
        if (canvas is DisplayList displayList) displayList.Record(box, raster.GetHashCode(), opacity, spot: new(matrix.TransX, matrix.TransY));
        else pictureRenderer.Draw(canvas, raster, Smooth, SKColors.White, opacity);
        canvas.Restore();
    }

    /// <summary>
    /// Frees a picture that was loaded at runtime. Pictures of the catalogue belong to the game and must not be disposed.
    /// </summary>
    public void Dispose()
    {
        Sweep(long.MaxValue);
        if (shapes.IsValueCreated) shapes.Value.Dispose();
    }

    /// <summary>Returns the pixels for a scale, in pixels per unit, for code that draws them itself.</summary>
    internal Raster At(float scale) => rasters.Value.For(new Vector2(scale), pictureRenderer);

    /// <summary>Renders the pixels for a scale before they are first shown. Thread-safe.</summary>
    internal void Prepare(float scale, PrerenderCache cache)
    {
        if (rasters.Value.Prepare(new Vector2(scale)) is { } made) cache.Add(rasters.Value, made);
    }

    /// <summary>Frees the pixels that were not drawn since the given frame.</summary>
    internal void Sweep(long frame)
    {
        if (rasters.IsValueCreated) rasters.Value.Sweep(frame);
        foreach (var one in stretched.Values) one.Sweep(frame);
    }

    private void Draw(SKCanvas canvas, RasterCache from, SKColor tint, float opacity)
    {
        if (opacity <= 0) return;
        var matrix = canvas.TotalMatrix;
        var isUpright = matrix is { SkewX: 0, SkewY: 0 };
        var scale = isUpright ? new Vector2(MathF.Abs(matrix.ScaleX), MathF.Abs(matrix.ScaleY)) : new Vector2(matrix.Size);
        if (scale.X < 0.001f || scale.Y < 0.001f) return;
        var raster = from.For(scale, pictureRenderer);
        if (isUpright && raster.Fits(scale))
        {
            // Aligned to whole pixels, it is as sharp as possible and copied fastest.
            var at = pictureRenderer.SnapsToPixels
                ? new SKPoint(PixelSnapping.At(matrix.TransX), PixelSnapping.At(matrix.TransY))
                : new SKPoint(matrix.TransX, matrix.TransY);
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(MathF.Sign(matrix.ScaleX), MathF.Sign(matrix.ScaleY), at.X, at.Y));
            pictureRenderer.Draw(canvas, raster, pictureRenderer.SnapsToPixels ? SKSamplingOptions.Default : Smooth, tint, opacity);
        }
        else
        {
            canvas.Scale(1 / raster.Scale.X, 1 / raster.Scale.Y);
            pictureRenderer.Draw(canvas, raster, Smooth, tint, opacity);
        }
        canvas.SetMatrix(matrix);
    }

    /// <summary>Returns the picture with its middle enlarged by this size.</summary>
    private RasterCache Stretched(SKSize extra)
    {
        if (stretched.TryGetValue(extra, out var known)) return known;
        if (stretched.Count >= 16)
        {
            // A control that changes its size adds an entry in each frame, and none of them is needed again.
            foreach (var old in stretched.Values) old.Clear();
            stretched.Clear();
        }
        return stretched[extra] = new RasterCache(new Lazy<SKPicture>(() => Stretch(extra)),
            new SKRect(Bounds.Left, Bounds.Top, Bounds.Right + extra.Width, Bounds.Bottom + extra.Height));
    }

    private SKPicture Stretch(SKSize extra)
    {
        using var recorder = new SKPictureRecorder();
        var whole = new SKRect(Bounds.Left, Bounds.Top, Bounds.Right + extra.Width, Bounds.Bottom + extra.Height);
        var canvas = recorder.BeginRecording(whole);
        foreach (var (from, to, fromEnd, toEnd) in Split(Bounds.Top, Bounds.Bottom, whole.Bottom, Insets.Top, Insets.Bottom))
        {
            foreach (var (left, toLeft, right, toRight) in Split(Bounds.Left, Bounds.Right, whole.Right, Insets.Left, Insets.Right))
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

    /// <summary>Splits one axis into first edge, middle and last edge. Returns the current and the new start and end of each.</summary>
    private static IEnumerable<(float From, float To, float FromEnd, float ToEnd)> Split(
        float start, float end, float newEnd, float first, float last)
    {
        var available = newEnd - start;
        // If there is not enough room for both edges, they share it.
        var fit = first + last > available ? available / (first + last) : 1;
        yield return (start, start, start + first, start + first * fit);
        yield return (start + first, start + first * fit, end - last, newEnd - last * fit);
        yield return (end - last, newEnd - last * fit, end, newEnd);
    }
}
