using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A picture turned into pixels for one size; its upper left corner lies at <see cref="Left"/>, <see cref="Top"/> from the origin.
/// The pixels lie in memory or on the graphics card, wherever they were drawn last.
/// </summary>
internal sealed class Raster : IDisposable
{
    /// <summary>
    /// From so many pixels on it is found out which parts of a picture are empty or solid. Smaller ones are copied as fast as that.
    /// </summary>
    private const int Large = 40_000;

    /// <summary>From so many pixels on a picture gets an <see cref="Outline"/>, unless it fills more than this share of its box.</summary>
    private const int SmallestOutlined = 1500;
    private const float MaxFilled = 0.85f;

    /// <summary>An outline has one width for so many rows, and leaves so many pixels of room around what is seen.</summary>
    private const int Band = 8;
    private const int Room = 2;

    /// <summary>So many empty rows are worth leaving out.</summary>
    private const int Gap = 16;

    /// <summary>One core stays with the game, which goes on meanwhile.</summary>
    private static readonly TaskFactory OtherThreads = new(
        new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(1, Environment.ProcessorCount - 1)).ConcurrentScheduler);

    private readonly Lazy<SKPicture> shapes;
    private readonly Lock painting = new();
    private volatile SKImage? image;
    private SKShader? shader;
    private Task? ahead;

    public Raster(Lazy<SKPicture> shapes, SKRect bounds, Vector2 scale)
    {
        this.shapes = shapes;
        Scale = scale;
        Left = (int)MathF.Floor(bounds.Left * scale.X);
        Top = (int)MathF.Floor(bounds.Top * scale.Y);
        Width = Math.Max((int)MathF.Ceiling(bounds.Right * scale.X) - Left, 1);
        Height = Math.Max((int)MathF.Ceiling(bounds.Bottom * scale.Y) - Top, 1);
    }

    /// <summary>Pixels to a unit of the drawing, to the right and downwards.</summary>
    public Vector2 Scale { get; }

    public int Left { get; }

    public int Top { get; }

    public int Width { get; }

    public int Height { get; }

    public bool IsGone { get; private set; }

    /// <summary>What its pixels cover, in the units of the drawing.</summary>
    public SKRect Bounds => SKRect.Create(Left / Scale.X, Top / Scale.Y, Width / Scale.X, Height / Scale.Y);

    /// <summary>The frame in which it was last drawn.</summary>
    public long Used { get; set; }

    public bool IsPainted => image is not null || Place is { IsGone: false };

    /// <summary>The pixels in memory, painted when they are first needed.</summary>
    public SKImage Image
    {
        get
        {
            if (image is { } painted) return painted;
            lock (painting) return image ??= Paint();
        }
    }

    /// <summary>
    /// What there is to be seen of a large picture, such as the few waves of a wide sea, and whether that hides all behind it. Nothing of a
    /// small one.
    /// </summary>
    public IReadOnlyList<(SKRectI Where, bool IsSolid)> Parts { get; private set; } = [];

    /// <summary>
    /// Encloses all there is to be seen, around the origin, where that is much less than its box, such as a leaf that lies aslant. Where it is
    /// turned, a processor takes its time for each pixel, also for those that are empty.
    /// </summary>
    public SKPath? Outline { get; private set; }

    /// <summary>The pixels as a colour for the <see cref="Outline"/>, softened where they are turned or stretched.</summary>
    public SKShader Shader => shader ??= Image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear),
        SKMatrix.CreateTranslation(Left, Top));

    /// <summary>Where they lie on the graphics card.</summary>
    public AtlasRegion? Place { get; private set; }

    public bool Fits(Vector2 wanted)
    {
        var difference = Vector2.Abs(wanted - Scale);
        return difference.X <= wanted.X * 0.0005f && difference.Y <= wanted.Y * 0.0005f;
    }

    /// <summary>Whether it will do for a while: hardly too small and not much too large.</summary>
    public bool IsNear(Vector2 wanted) =>
        Scale.X >= wanted.X * 0.9f && Scale.Y >= wanted.Y * 0.9f && Scale.X <= wanted.X * 3 && Scale.Y <= wanted.Y * 3;

    /// <summary>Has another thread paint them. The work has ended when they are there, or can't be painted.</summary>
    public Task PaintAhead() => ahead ??= OtherThreads.StartNew(() =>
    {
        lock (painting)
        {
            if (!IsGone && !IsPainted) image = Paint();
        }
    });

    /// <summary>They lie on the card now; those in memory are no longer needed.</summary>
    public void MoveTo(AtlasRegion region)
    {
        Place = region;
        image?.Dispose();
        image = null;
    }

    /// <summary>Paints the drawing itself, on a canvas whose units are the pixels.</summary>
    public void Paint(SKCanvas canvas, SKPaint paint)
    {
        canvas.Save();
        canvas.Scale(Scale.X, Scale.Y);
        canvas.DrawPicture(shapes.Value, paint);
        canvas.Restore();
    }

    public void Dispose()
    {
        lock (painting)
        {
            IsGone = true;
            Place?.Leave();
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
        if (Width * Height >= Large) Parts = FindParts(surface.PeekPixels());
        if (Width * Height >= SmallestOutlined) Outline = FindOutline(surface.PeekPixels());
        return surface.Snapshot();
    }

    private SKPath? FindOutline(SKPixmap pixels)
    {
        var sides = new List<(float Top, float Left, float Right)>();
        var area = 0f;
        for (var top = 0; top < Height; top += Band)
        {
            var (left, right) = (Width, 0);
            for (var y = Math.Max(top - Room, 0); y < Math.Min(top + Band + Room, Height); y++)
            {
                var row = MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan().Slice(y * pixels.RowBytes, pixels.RowBytes))[..Width];
                if (row.IndexOfAnyExcept(0u) is var first and >= 0) (left, right) = (Math.Min(left, first), Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1));
            }
            if (left > right) left = right = Width / 2;
            else (left, right) = (Math.Max(left - Room, 0), Math.Min(right + Room, Width));
            sides.Add((top, left, right));
            area += (right - left) * Band;
        }
        if (area > MaxFilled * Width * Height) return null;
        using var path = new SKPathBuilder();
        var points = new List<SKPoint>();
        foreach (var (top, left, _) in sides)
        {
            points.Add(new SKPoint(Left + left, Top + top));
            points.Add(new SKPoint(Left + left, Top + Math.Min(top + Band, Height)));
        }
        for (var i = sides.Count - 1; i >= 0; i--)
        {
            var (top, _, right) = sides[i];
            points.Add(new SKPoint(Left + right, Top + Math.Min(top + Band, Height)));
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
                if (y - end >= Gap)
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

        // Around the largest box in which nothing shines through lie four that are copied with more care.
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

    /// <summary>The longest stretch of a row through which nothing shines.</summary>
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

    /// <summary>The largest box of such stretches; an empty one at the lower end if that would save little.</summary>
    private static SKRectI FindSolid(List<(int Left, int Right)> rows, int start, int end)
    {
        var (best, area) = (new SKRectI(0, end, 0, end), Large / 2);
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
