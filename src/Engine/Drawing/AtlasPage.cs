using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A large picture on the graphics card on which small ones stand in rows, or one that has it to itself. It grows downwards with
/// what comes onto it.
/// </summary>
internal sealed class AtlasPage : IDisposable
{
    private const int Side = 2048;
    private const int Growth = 256;

    /// <summary>Empty pixels between two pictures, so that none shines through at the edge of another.</summary>
    private const int Gap = 2;

    /// <summary>Rows have heights that others need too.</summary>
    private const int Step = 16;

    private readonly GRContext card;
    private readonly List<Row> rows = [];
    private SKSurface? surface;
    private SKImage? image;
    private int height;

    /// <summary>An empty page for many.</summary>
    public AtlasPage(GRContext card) => this.card = card;

    /// <summary>A picture that is a page by itself.</summary>
    public AtlasPage(GRContext card, SKImage picture)
    {
        this.card = card;
        image = picture.ToTextureImage(card, false, false);
        IsForOne = true;
    }

    public bool IsForOne { get; }

    public bool IsGone { get; private set; }

    public SKImage Image => image ??= surface!.Snapshot();

    /// <summary>Null when there is no room left.</summary>
    public AtlasPlace? Put(SKImage picture)
    {
        if (FindRow(picture.Width, picture.Height) is not { } row) return null;
        if (row.Bottom > height) Grow(row.Bottom);
        // As long as somebody holds the image of the page, drawing on it would copy it first.
        image?.Dispose();
        image = null;
        surface!.Canvas.DrawImage(picture, row.End, row.Top, SKSamplingOptions.Default);
        var where = SKRect.Create(row.End, row.Top, picture.Width, picture.Height);
        row.End += picture.Width + Gap;
        return new AtlasPlace(this, where);
    }

    public void Dispose()
    {
        if (IsGone) return;
        IsGone = true;
        image?.Dispose();
        surface?.Dispose();
    }

    /// <summary>The lowest one that takes it; a new one rather than one that is far too high.</summary>
    private Row? FindRow(int width, int height)
    {
        Row? found = null;
        foreach (var row in rows)
        {
            if (row.End + width <= Side && row.Height >= height && (found is null || row.Height < found.Height)) found = row;
        }
        var top = rows.Count > 0 ? rows[^1].Bottom : 0;
        var wanted = (height + Gap + Step - 1) / Step * Step;
        if (found is not null && found.Height <= 2 * wanted || top + wanted > Side) return found;
        rows.Add(new Row(top, wanted - Gap));
        return rows[^1];
    }

    private void Grow(int needed)
    {
        using var before = surface;
        using var all = before?.Snapshot();
        height = (needed + Growth - 1) / Growth * Growth;
        surface = SKSurface.Create(card, false, new SKImageInfo(Side, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear();
        if (all is not null) surface.Canvas.DrawImage(all, 0, 0, SKSamplingOptions.Default);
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
