using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A large texture on the GPU that holds many small pictures in rows, or a single large one.</summary>
internal sealed class AtlasPage : IDisposable
{
    private const int Width = 2048;
    private const int Height = 1024;

    /// <summary>Empty pixels between two pictures, so that none shows at the edge of another.</summary>
    private const int Gap = 2;

    /// <summary>Row heights, with the gap, are multiples of this, so that pictures of similar height can share a row.</summary>
    private const int RowStep = 16;

    private readonly List<Row> rows = [];
    private readonly List<(Raster Pixels, SKRect Where)> pending = [];
    private readonly SKSurface? surface;
    private SKImage? image;
    private SKShader? shader;

    /// <summary>Creates an empty page for many pictures.</summary>
    public AtlasPage(GRContext gpu)
    {
        surface = SKSurface.Create(gpu, false, new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear();
    }

    /// <summary>Creates a page for a single picture.</summary>
    public AtlasPage(GRContext gpu, SKImage picture)
    {
        image = picture.ToTextureImage(gpu, false, false);
        HasSinglePicture = true;
    }

    public bool HasSinglePicture { get; }

    public bool IsDisposed { get; private set; }

    public SKImage Image => image ??= surface!.Snapshot();

    /// <summary>Paints with the pixels of this page, filtered for rotated and scaled pictures.</summary>
    public SKShader Shader => shader ??= Image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));

    /// <summary>Reserves a region for a raster, which <see cref="PaintPending"/> fills. Returns false if the page is full.</summary>
    public bool TryAdd(Raster pixels)
    {
        if (FindRow(pixels.Width, pixels.Height) is not { } row) return false;
        pending.Add((pixels, SKRect.Create(row.End, row.Top, pixels.Width, pixels.Height)));
        row.End += pixels.Width + Gap;
        return true;
    }

    /// <summary>Paints the rasters that were added since the last call.</summary>
    public void PaintPending()
    {
        if (pending.Count == 0) return;
        // Release the snapshot first, or drawing on the surface would copy it.
        ReleaseImage();
        foreach (var (pixels, where) in pending) surface!.Canvas.DrawImage(pixels.Image, where.Left, where.Top, SKSamplingOptions.Default);
        surface!.Context!.Finish();
        foreach (var (pixels, where) in pending) pixels.MoveTo(new AtlasRegion(this, where));
        pending.Clear();
    }

    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        ReleaseImage();
        surface?.Dispose();
    }

    private void ReleaseImage()
    {
        shader?.Dispose();
        image?.Dispose();
        (shader, image) = (null, null);
    }

    /// <summary>
    /// Finds the lowest row that is high enough. Adds a row if there is none or that one is far too high; returns null if the page is full.
    /// </summary>
    private Row? FindRow(int width, int height)
    {
        Row? found = null;
        foreach (var row in rows)
        {
            if (row.End + width <= Width && row.Height >= height && (found is null || row.Height < found.Height)) found = row;
        }
        var top = rows.Count > 0 ? rows[^1].Bottom : 0;
        var wanted = (height + Gap + RowStep - 1) / RowStep * RowStep;
        if (found is not null && found.Height <= 2 * wanted || top + wanted > Height) return found;
        rows.Add(new Row(top, wanted - Gap));
        return rows[^1];
    }

    private sealed class Row(int top, int height)
    {
        public int Top => top;

        public int Height => height;

        public int Bottom => top + height + Gap;

        /// <summary>Where the next picture begins, in pixels from the left.</summary>
        public int End { get; set; }
    }
}
