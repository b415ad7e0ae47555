using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Keeps the pixels of many pictures together on few large ones on the graphics card. A card draws hundreds of pictures from
/// one page at once, but stops for a moment whenever it has to look at another.
/// </summary>
internal sealed class TextureAtlas(GRContext card) : IDisposable
{
    private const int Largest = 256;
    private const int FewPages = 4;

    /// <summary>So many frames at least lie between two times of clearing up.</summary>
    private const int FramesBetweenClears = 3600;

    /// <summary>
    /// What the card keeps from frame to frame, such as what was faded, may fill so many windows, and for so many milliseconds.
    /// </summary>
    private const int KeptWindows = 6;
    private const int KeptTime = 2000;

    private const int FramesBetweenLooks = 100;

    private readonly List<AtlasPage> pages = [];
    private readonly HashSet<Raster> waiting = [];
    private long lastClear;
    private long nextLook;

    public bool IsOn(GRRecordingContext other) => card.Handle == other.Handle;

    /// <summary>To be called between two frames.</summary>
    public void Sweep(long frame, SKSizeI window)
    {
        if (frame >= nextLook)
        {
            nextLook = frame + FramesBetweenLooks;
            card.SetResourceCacheLimit(4L * window.Width * window.Height * KeptWindows);
            card.PurgeUnusedResources(KeptTime);
        }
        PutWaiting();
        pages.RemoveAll(static page => page.IsGone);
        // When there are many, most belong to sizes that are not drawn any more. What is still needed comes back by itself.
        if (frame < lastClear + FramesBetweenClears || pages.Count(static page => !page.IsForOne) <= FewPages) return;
        lastClear = frame;
        Clear();
    }

    /// <summary>Where these pixels lie. Null when they are small and new: then they get their place before the next frame.</summary>
    public AtlasRegion? Find(Raster pixels)
    {
        if (pixels.Place is { IsGone: false } known) return known;
        if (pixels is { Width: <= Largest, Height: <= Largest })
        {
            waiting.Add(pixels);
            return null;
        }
        pages.Add(new AtlasPage(card, pixels.Image));
        pixels.MoveTo(new AtlasRegion(pages[^1], SKRect.Create(pixels.Width, pixels.Height)));
        return pixels.Place;
    }

    public void Dispose() => Clear();

    private void Clear()
    {
        foreach (var page in pages) page.Dispose();
        pages.Clear();
    }

    private void PutWaiting()
    {
        if (waiting.Count == 0) return;
        foreach (var pixels in waiting)
        {
            if (!pixels.IsGone) Put(pixels);
        }
        waiting.Clear();
        card.Finish();
        foreach (var page in pages) page.PaintComing();
    }

    private void Put(Raster pixels)
    {
        foreach (var page in pages)
        {
            if (!page.IsForOne && page.Put(pixels)) return;
        }
        pages.Add(new AtlasPage(card));
        pages[^1].Put(pixels);
    }
}
