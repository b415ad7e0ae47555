using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Packs the pixels of many pictures into a few large textures on the GPU. A GPU draws hundreds of pictures from one texture at once, but
/// each change of texture costs time.
/// </summary>
internal sealed class TextureAtlas(GRContext gpu) : IDisposable
{
    /// <summary>Maximum width and height of a picture that shares a page with others, in pixels.</summary>
    private const int MaxSharedSize = 256;

    /// <summary>Number of shared pages up to which none is cleared.</summary>
    private const int MaxPages = 4;

    /// <summary>Minimum number of frames between two clears.</summary>
    private const int FramesBetweenClears = 3600;

    /// <summary>Limit for Skia's own cache on the GPU, such as layers for fading, in window sizes.</summary>
    private const int CacheWindows = 6;

    /// <summary>Milliseconds after which unused entries of Skia's own cache are freed.</summary>
    private const int CacheMilliseconds = 2000;

    private const int FramesBetweenPurges = 100;

    private readonly List<AtlasPage> pages = [];
    private readonly HashSet<Raster> pending = [];
    private long lastClear;
    private long nextPurge;

    public bool IsOn(GRRecordingContext other) => gpu.Handle == other.Handle;

    /// <summary>Uploads new pictures and frees what is no longer used. Must be called between two frames.</summary>
    public void Sweep(long frame, SKSizeI window)
    {
        if (frame >= nextPurge)
        {
            nextPurge = frame + FramesBetweenPurges;
            gpu.SetResourceCacheLimit(4L * window.Width * window.Height * CacheWindows);
            gpu.PurgeUnusedResources(CacheMilliseconds);
        }
        AddPending();
        pages.RemoveAll(static page => page.IsDisposed);
        // If there are many pages, most of their pictures have a size that is no longer drawn. Clear them all; those still in use are added
        // again.
        if (frame < lastClear + FramesBetweenClears || pages.Count(static page => !page.HasSinglePicture) <= MaxPages) return;
        lastClear = frame;
        Clear();
    }

    /// <summary>Returns where a raster is in the atlas. Null if it is small and new: then it is added before the next frame.</summary>
    public AtlasRegion? Find(Raster pixels)
    {
        if (pixels.Region is { IsDisposed: false } known) return known;
        if (pixels is { Width: <= MaxSharedSize, Height: <= MaxSharedSize })
        {
            pending.Add(pixels);
            return null;
        }
        pages.Add(new AtlasPage(gpu, pixels.Image));
        pixels.MoveTo(new AtlasRegion(pages[^1], SKRect.Create(pixels.Width, pixels.Height)));
        return pixels.Region;
    }

    public void Dispose() => Clear();

    private void Clear()
    {
        foreach (var page in pages) page.Dispose();
        pages.Clear();
    }

    private void AddPending()
    {
        if (pending.Count == 0) return;
        foreach (var pixels in pending)
        {
            if (!pixels.IsDisposed) Put(pixels);
        }
        pending.Clear();
        gpu.Finish();
        foreach (var page in pages) page.PaintPending();
    }

    private void Put(Raster pixels)
    {
        foreach (var page in pages)
        {
            if (!page.HasSinglePicture && page.TryAdd(pixels)) return;
        }
        pages.Add(new AtlasPage(gpu));
        pages[^1].TryAdd(pixels);
    }
}
