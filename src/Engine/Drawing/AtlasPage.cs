using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A large picture on the graphics card on which small ones stand in rows, or one that has it to itself.</summary>
internal sealed class AtlasPage : IDisposable
{
    private const int Width = 2048;
    private const int Height = 1024;

    /// <summary>Empty pixels between two pictures, so that none shines through at the edge of another.</summary>
    private const int Gap = 2;

    /// <summary>Rows have heights that others need too.</summary>
    private const int Step = 16;

    private readonly List<Row> rows = [];
    private readonly List<(Raster Pixels, SKRect Where)> coming = [];
    private readonly SKSurface? surface;
    private SKImage? image;
    private SKShader? shader;

    /// <summary>An empty page for many.</summary>
    public AtlasPage(GRContext card)
    {
        surface = SKSurface.Create(card, false, new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear();
    }

    /// <summary>A picture that is a page by itself.</summary>
    public AtlasPage(GRContext card, SKImage picture)
    {
        image = picture.ToTextureImage(card, false, false);
        IsForOne = true;
    }

    public bool IsForOne { get; }

    public bool IsGone { get; private set; }

    public SKImage Image => image ??= surface!.Snapshot();

    /// <summary>Paints with its pixels, which may be turned and have another size.</summary>
    public SKShader Shader => shader ??= Image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));

    /// <summary>Keeps a place for pixels, which come with the next <see cref="PaintComing"/>. False when there is no room left.</summary>
    public bool Put(Raster pixels)
    {
        if (FindRow(pixels.Width, pixels.Height) is not { } row) return false;
        coming.Add((pixels, SKRect.Create(row.End, row.Top, pixels.Width, pixels.Height)));
        row.End += pixels.Width + Gap;
        return true;
    }

    /// <summary>Paints what has got a place since the last time.</summary>
    public void PaintComing()
    {
        if (coming.Count == 0) return;
        // As long as the image of the page is held, drawing on it would copy it first.
        LetGo();
        foreach (var (pixels, where) in coming) surface!.Canvas.DrawImage(pixels.Image, where.Left, where.Top, SKSamplingOptions.Default);
        surface!.Context!.Finish();
        foreach (var (pixels, where) in coming) pixels.MoveTo(new AtlasRegion(this, where));
        coming.Clear();
    }

    public void Dispose()
    {
        if (IsGone) return;
        IsGone = true;
        LetGo();
        surface?.Dispose();
    }

    private void LetGo()
    {
        shader?.Dispose();
        image?.Dispose();
        (shader, image) = (null, null);
    }

    /// <summary>The lowest one that takes it; a new one rather than one that is far too high.</summary>
    private Row? FindRow(int width, int height)
    {
        Row? found = null;
        foreach (var row in rows)
        {
            if (row.End + width <= Width && row.Height >= height && (found is null || row.Height < found.Height)) found = row;
        }
        var top = rows.Count > 0 ? rows[^1].Bottom : 0;
        var wanted = (height + Gap + Step - 1) / Step * Step;
        if (found is not null && found.Height <= 2 * wanted || top + wanted > Height) return found;
        rows.Add(new Row(top, wanted - Gap));
        return rows[^1];
    }

    private sealed class Row(int top, int height)
    {
        public int Top => top;

        public int Height => height;

        public int Bottom => top + height + Gap;

        /// <summary>Where the next picture comes.</summary>
        public int End { get; set; }
    }
}
