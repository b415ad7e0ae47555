using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A large picture on the graphics card on which small ones are put in rows, or one that has it to itself.</summary>
internal sealed class SheetPage : IDisposable
{
    /// <summary>Empty pixels between two pictures, so that none shines through at the edge of another.</summary>
    private const int Gap = 2;

    private readonly SKSurface surface;
    private readonly SKSizeI size;
    private SKImage? image;
    private int left;
    private int top;
    private int bottom;

    public SheetPage(GRRecordingContext card, int width, int height, bool isForOne)
    {
        size = new SKSizeI(width, height);
        IsForOne = isForOne;
        surface = SKSurface.Create(card, true, new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear();
    }

    public bool IsForOne { get; }

    public bool IsGone { get; private set; }

    public SKImage Image => image ??= surface.Snapshot();

    /// <summary>Null when there is no room left.</summary>
    public SheetPlace? Put(SKImage picture)
    {
        if (left + picture.Width > size.Width)
        {
            left = 0;
            top = bottom;
        }
        if (top + picture.Height > size.Height) return null;
        // As long as somebody holds the image of the page, drawing on it would copy it first.
        image?.Dispose();
        image = null;
        surface.Canvas.DrawImage(picture, left, top, SKSamplingOptions.Default);
        var where = SKRect.Create(left, top, picture.Width, picture.Height);
        left += picture.Width + Gap;
        bottom = Math.Max(bottom, top + picture.Height + Gap);
        return new SheetPlace(this, where);
    }

    public void Dispose()
    {
        if (IsGone) return;
        IsGone = true;
        image?.Dispose();
        surface.Dispose();
    }
}
