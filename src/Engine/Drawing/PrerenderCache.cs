namespace Pawnhollow.Engine;

/// <summary>
/// Limits the memory for pictures that were rendered ahead and not drawn yet. If they have more pixels than a few windows, the oldest ones
/// are discarded, and rendered again when they are needed.
/// </summary>
internal sealed class PrerenderCache
{
    private const int MaxWindows = 4;

    private readonly Queue<(RasterCache Rasters, Raster Raster)> waiting = new();
    private long pixelCount;

    /// <summary>Number of pixels of the window.</summary>
    public long WindowPixels { get; set; }

    /// <summary>Adds pixels that were rendered ahead. Discards the oldest ones if there are too many. Thread-safe.</summary>
    public void Add(RasterCache rasterCache, Raster raster)
    {
        lock (waiting)
        {
            waiting.Enqueue((rasterCache, raster));
            pixelCount += SizeOf(raster);
            while (pixelCount > MaxWindows * WindowPixels && waiting.TryDequeue(out var oldest))
            {
                pixelCount -= SizeOf(oldest.Raster);
                oldest.Rasters.ForgetUnseen(oldest.Raster);
            }
        }
    }

    private static long SizeOf(Raster raster) => (long)raster.Width * raster.Height;
}
