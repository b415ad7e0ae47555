using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A picture turned into pixels for one size; its upper left corner lies at <see cref="Left"/>, <see cref="Top"/> from the origin.
/// The pixels lie in memory or on the graphics card, wherever they were drawn last.
/// </summary>
internal sealed class Raster : IDisposable
{
    /// <summary>Smaller pictures are copied as fast as one finds out where they are empty.</summary>
    private const int Large = 200_000;

    /// <summary>So many empty rows are worth leaving out.</summary>
    private const int Gap = 16;

    private readonly SKPicture shapes;
    private SKImage? image;

    public Raster(SKPicture shapes, SKRect bounds, Vector2 scale)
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

    /// <summary>What its pixels cover, in the units of the drawing.</summary>
    public SKRect Bounds => SKRect.Create(Left / Scale.X, Top / Scale.Y, Width / Scale.X, Height / Scale.Y);

    /// <summary>The frame in which it was last drawn.</summary>
    public long Used { get; set; }

    public bool IsPainted => image is not null || Place is { IsGone: false };

    /// <summary>The pixels in memory, painted when somebody needs them.</summary>
    public SKImage Image => image ??= Paint();

    /// <summary>
    /// The rows of a large picture in which there is anything to be seen, as in the few waves of a wide sea. None of a small one.
    /// </summary>
    public IReadOnlyList<(int Top, int Bottom)> Stripes { get; private set; } = [];

    /// <summary>Where they lie on the graphics card.</summary>
    public AtlasPlace? Place { get; private set; }

    public bool Fits(Vector2 wanted)
    {
        var difference = Vector2.Abs(wanted - Scale);
        return difference.X <= wanted.X * 0.0005f && difference.Y <= wanted.Y * 0.0005f;
    }

    /// <summary>Whether it will do for a while: hardly too small and not much too large.</summary>
    public bool IsNear(Vector2 wanted) =>
        Scale.X >= wanted.X * 0.9f && Scale.Y >= wanted.Y * 0.9f && Scale.X <= wanted.X * 3 && Scale.Y <= wanted.Y * 3;

    /// <summary>They lie on the card now; those in memory are no longer needed.</summary>
    public void MoveTo(AtlasPlace place)
    {
        Place = place;
        image?.Dispose();
        image = null;
    }

    /// <summary>Paints the drawing itself, on a canvas whose units are the pixels.</summary>
    public void Paint(SKCanvas canvas, SKPaint paint)
    {
        canvas.Save();
        canvas.Scale(Scale.X, Scale.Y);
        canvas.DrawPicture(shapes, paint);
        canvas.Restore();
    }

    public void Dispose()
    {
        Place?.Leave();
        image?.Dispose();
    }

    private SKImage Paint()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Translate(-Left, -Top);
        surface.Canvas.Scale(Scale.X, Scale.Y);
        surface.Canvas.DrawPicture(shapes);
        if (Width * Height >= Large) Stripes = FindStripes(surface.PeekPixels());
        return surface.Snapshot();
    }

    private static List<(int Top, int Bottom)> FindStripes(SKPixmap pixels)
    {
        var found = new List<(int Top, int Bottom)>();
        var rows = pixels.GetPixelSpan();
        var (height, length, width) = (pixels.Height, pixels.RowBytes, pixels.Width * pixels.BytesPerPixel);
        for (var y = 0; y < height; y++)
        {
            if (!rows.Slice(y * length, width).ContainsAnyExcept((byte)0)) continue;
            if (found is [.., var last] && y - last.Bottom < Gap) found[^1] = (last.Top, y + 1);
            else found.Add((y, y + 1));
        }
        return found;
    }
}
