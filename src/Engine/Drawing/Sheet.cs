using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Keeps the pixels of many pictures together on few large ones on the graphics card. A card draws hundreds of pictures from
/// one page at once, but stops for a moment whenever it has to look at another.
/// </summary>
internal sealed class Sheet(GRRecordingContext card) : IDisposable
{
    private const int Side = 2048;
    private const int Largest = 512;
    private const int FewPages = 4;

    /// <summary>So many frames at least lie between two times of clearing up.</summary>
    private const int Patience = 3600;

    private readonly List<SheetPage> pages = [];
    private long lastClear;

    public bool IsOn(GRRecordingContext other) => card.Handle == other.Handle;

    /// <summary>To be called between two frames.</summary>
    public void Sweep(long frame)
    {
        pages.RemoveAll(static page => page.IsGone);
        // When there are many, most belong to sizes that nobody sees any more. What is still needed comes back by itself.
        if (frame < lastClear + Patience || pages.Count(static page => !page.IsForOne) <= FewPages) return;
        lastClear = frame;
        Clear();
    }

    /// <summary>Where these pixels lie; they are put there when they are not on the card yet.</summary>
    public SheetPlace Find(Raster pixels)
    {
        if (pixels.Place is { IsGone: false } known) return known;
        var place = Put(pixels.Image);
        pixels.MoveTo(place);
        return place;
    }

    public void Dispose() => Clear();

    private void Clear()
    {
        foreach (var page in pages) page.Dispose();
        pages.Clear();
    }

    private SheetPlace Put(SKImage image)
    {
        if (image.Width > Largest || image.Height > Largest) return Add(image.Width, image.Height, true).Put(image)!;
        foreach (var page in pages)
        {
            if (!page.IsForOne && page.Put(image) is { } place) return place;
        }
        return Add(Side, Side, false).Put(image)!;
    }

    private SheetPage Add(int width, int height, bool isForOne)
    {
        pages.Add(new SheetPage(card, width, height, isForOne));
        return pages[^1];
    }
}
