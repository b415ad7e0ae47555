using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// The pixels of a picture at one scale. Their upper left corner lies at <see cref="Left"/>, <see cref="Top"/> from the origin of the
/// drawing. They are in memory, or in the <see cref="TextureAtlas"/> once a GPU has drawn them.
/// </summary>
internal sealed class Raster : IDisposable
{
    /// <summary>Minimum number of pixels for finding <see cref="Parts"/>. Smaller pictures are copied as fast without them.</summary>
    private const int MinPixelsForParts = 40_000;

    /// <summary>Minimum number of pixels for an <see cref="Outline"/>.</summary>
    private const int MinPixelsForOutline = 1500;

    /// <summary>A picture that fills a larger share of its bounds gets no outline.</summary>
    private const float MaxOutlineShare = 0.85f;

    /// <summary>An outline consists of bands of this height, in pixels. Each band is as wide as its visible pixels.</summary>
    private const int BandHeight = 8;

    /// <summary>Distance of an outline from the visible pixels, in pixels.</summary>
    private const int OutlineMargin = 2;

    /// <summary>Minimum number of empty rows that are worth skipping.</summary>
    private const int MinEmptyRows = 16;

    /// <summary>Renders pixels in the background. Leaves one core to the main thread, which continues meanwhile.</summary>
    private static readonly TaskFactory BackgroundThreads = new(
        new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(1, Environment.ProcessorCount - 1)).ConcurrentScheduler);

    private readonly Lazy<SKPicture> shapes;
    private readonly Lock paintLock = new();
    private volatile SKImage? image;
    private SKShader? shader;
    private Task? renderingAhead;

    public Raster(Lazy<SKPicture> shapes, SKRect bounds, Vector2 scale)
    {
        this.shapes = shapes;
        Scale = scale;
        Left = (int)MathF.Floor(bounds.Left * scale.X);
        Top = (int)MathF.Floor(bounds.Top * scale.Y);
        Width = Math.Max((int)MathF.Ceiling(bounds.Right * scale.X) - Left, 1);
        Height = Math.Max((int)MathF.Ceiling(bounds.Bottom * scale.Y) - Top, 1);
    }

    /// <summary>Pixels per unit of the drawing, horizontally and vertically.</summary>
    public Vector2 Scale { get; }

    public int Left { get; }

    public int Top { get; }

    public int Width { get; }

    public int Height { get; }

    public bool IsDisposed { get; private set; }

    /// <summary>The area that the pixels cover, in units of the drawing.</summary>
    public SKRect Bounds => SKRect.Create(Left / Scale.X, Top / Scale.Y, Width / Scale.X, Height / Scale.Y);

    /// <summary>The frame in which it was last drawn; <see cref="long.MaxValue"/> if it was rendered ahead and not drawn yet.</summary>
    public long Used { get; set; }

    public bool IsPainted => image is not null || Region is { IsDisposed: false };

    /// <summary>The pixels in memory, rendered on first use.</summary>
    public SKImage Image
    {
        get
        {
            if (image is { } painted) return painted;
            lock (paintLock) return image ??= Paint();
        }
    }

    /// <summary>
    /// The parts of a large picture that are not empty, such as the few waves of a wide sea, and whether each is fully opaque. Empty for
    /// small pictures.
    /// </summary>
    public IReadOnlyList<(SKRectI Where, bool IsSolid)> Parts { get; private set; } = [];

    /// <summary>
    /// A path around the visible pixels, relative to the origin. Null if they nearly fill the bounds. Software rendering of a rotated
    /// picture takes time for each pixel, even for empty ones; the path leaves most of these out, as around a diagonal leaf.
    /// </summary>
    public SKPath? Outline { get; private set; }

    /// <summary>The pixels as a shader to fill the <see cref="Outline"/> with, filtered for rotated and scaled pictures.</summary>
    public SKShader Shader => shader ??= Image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear),
        SKMatrix.CreateTranslation(Left, Top));

    /// <summary>Where the pixels are in the texture atlas; null if they are not on the GPU.</summary>
    public AtlasRegion? Region { get; private set; }

    public bool Fits(Vector2 wanted)
    {
        var difference = Vector2.Abs(wanted - Scale);
        return difference.X <= wanted.X * 0.0005f && difference.Y <= wanted.Y * 0.0005f;
    }

    /// <summary>Whether it can be used for a while instead of the exact scale: at most a tenth too small, or three times as large.</summary>
    public bool IsNear(Vector2 wanted) =>
        Scale.X >= wanted.X * 0.9f && Scale.Y >= wanted.Y * 0.9f && Scale.X <= wanted.X * 3 && Scale.Y <= wanted.Y * 3;

    /// <summary>Renders the pixels on a background thread. The task ends when they are ready, or when that has failed.</summary>
    public Task PaintAhead() => renderingAhead ??= BackgroundThreads.StartNew(() =>
    {
        lock (paintLock)
        {
            if (!IsDisposed && !IsPainted) image = Paint();
        }
    });

    /// <summary>Stores where the pixels are on the GPU, and frees those in memory.</summary>
    public void MoveTo(AtlasRegion region)
    {
        Region = region;
        image?.Dispose();
        image = null;
    }

    /// <summary>Draws the shapes themselves instead of the pixels. The units of the canvas must be the pixels of this raster.</summary>
    public void Paint(SKCanvas canvas, SKPaint paint)
    {
        canvas.Save();
        canvas.Scale(Scale.X, Scale.Y);
        canvas.DrawPicture(shapes.Value, paint);
        canvas.Restore();
    }

    public void Dispose()
    {
        lock (paintLock)
        {
            IsDisposed = true;
            Region?.Release();
            image?.Dispose();
            shader?.Dispose();
            Outline?.Dispose();
        }
    }

    private SKImage Paint()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Translate(-Left, -Top);
        surface.Canvas.Scale(Scale.X, Scale.Y);
        surface.Canvas.DrawPicture(shapes.Value);
        if (Width * Height >= MinPixelsForParts) Parts = FindParts(surface.PeekPixels());
        if (Width * Height >= MinPixelsForOutline) Outline = FindOutline(surface.PeekPixels());
        return surface.Snapshot();
    }

    private SKPath? FindOutline(SKPixmap pixels)
    {
        var sides = new List<(float Top, float Left, float Right)>();
        var area = 0f;
        for (var top = 0; top < Height; top += BandHeight)
        {
            var (left, right) = (Width, 0);
            for (var y = Math.Max(top - OutlineMargin, 0); y < Math.Min(top + BandHeight + OutlineMargin, Height); y++)
            {
                var row = MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan().Slice(y * pixels.RowBytes, pixels.RowBytes))[..Width];
                if (row.IndexOfAnyExcept(0u) is var first and >= 0) (left, right) = (Math.Min(left, first), Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1));
            }
            if (left > right) left = right = Width / 2;
            else (left, right) = (Math.Max(left - OutlineMargin, 0), Math.Min(right + OutlineMargin, Width));
            sides.Add((top, left, right));
            area += (right - left) * BandHeight;
        }
        if (area > MaxOutlineShare * Width * Height) return null;
        using var path = new SKPathBuilder();
        var points = new List<SKPoint>();
        foreach (var (top, left, _) in sides)
        {
            points.Add(new SKPoint(Left + left, Top + top));
            points.Add(new SKPoint(Left + left, Top + Math.Min(top + BandHeight, Height)));
        }
        for (var i = sides.Count - 1; i >= 0; i--)
        {
            var (top, _, right) = sides[i];
            points.Add(new SKPoint(Left + right, Top + Math.Min(top + BandHeight, Height)));
            points.Add(new SKPoint(Left + right, Top + top));
        }
        path.AddPoly([.. points], true);
        return path.Detach();
    }

    private static List<(SKRectI, bool)> FindParts(SKPixmap pixels)
    {
        var found = new List<(SKRectI, bool)>();
        var (start, end) = (0, 0);
        var solid = new List<(int Left, int Right)>();
        for (var y = 0; y < pixels.Height; y++)
        {
            var row = MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan().Slice(y * pixels.RowBytes, pixels.RowBytes))[..pixels.Width];
            if (row.ContainsAnyExcept(0u))
            {
                if (y - end >= MinEmptyRows)
                {
                    Split();
                    start = y;
                }
                end = y + 1;
            }
            solid.Add(FindSolid(row));
        }
        Split();
        return found;

        // Splits off the largest opaque box, which is copied without blending, from the parts around it.
        void Split()
        {
            var all = new SKRectI(0, start, pixels.Width, end);
            var core = FindSolid(solid, start, end);
            Add(new SKRectI(all.Left, all.Top, all.Right, core.Top), false);
            Add(new SKRectI(all.Left, core.Top, core.Left, core.Bottom), false);
            Add(core, true);
            Add(new SKRectI(core.Right, core.Top, all.Right, core.Bottom), false);
            Add(new SKRectI(all.Left, core.Bottom, all.Right, all.Bottom), false);
        }

        void Add(SKRectI where, bool isSolid)
        {
            if (where is { Width: > 0, Height: > 0 }) found.Add((where, isSolid));
        }
    }

    /// <summary>Finds the longest run of fully opaque pixels in a row.</summary>
    private static (int Left, int Right) FindSolid(ReadOnlySpan<uint> row)
    {
        const uint Solid = 0xff000000;
        var best = (Left: 0, Right: 0);
        for (var left = 0; ;)
        {
            var next = row[left..].IndexOfAnyInRange(Solid, uint.MaxValue);
            if (next < 0 || row.Length - left - next <= best.Right - best.Left) return best;
            left += next;
            var length = row[left..].IndexOfAnyExceptInRange(Solid, uint.MaxValue);
            var right = length < 0 ? row.Length : left + length;
            if (right - left > best.Right - best.Left) best = (left, right);
            left = right;
        }
    }

    /// <summary>Finds the largest opaque box between two rows. If it would save little, returns an empty box at the lower end.</summary>
    private static SKRectI FindSolid(List<(int Left, int Right)> rows, int start, int end)
    {
        var (best, area) = (new SKRectI(0, end, 0, end), MinPixelsForParts / 2);
        for (var top = start; top < end; top++)
        {
            var (left, right) = rows[top];
            for (var bottom = top + 1; (right - left) * (end - top) > area; bottom++)
            {
                if ((right - left) * (bottom - top) > area)
                {
                    best = new SKRectI(left, top, right, bottom);
                    area = best.Width * best.Height;
                }
                if (bottom == end) break;
                (left, right) = (Math.Max(left, rows[bottom].Left), Math.Min(right, rows[bottom].Right));
            }
        }
        return best;
    }
}
