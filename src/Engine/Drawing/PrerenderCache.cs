namespace Pawnhollow.Engine;

/// <summary>
/// Pixels that were painted ahead, until they are drawn. There is room for a few windows full; what has waited longest then
/// leaves, and is painted again if it is seen after all.
/// </summary>
internal sealed class PrerenderCache
{
    private const int Windows = 4;

    private readonly Queue<(RasterCache Rasters, Raster Raster)> waiting = new();
    private long held;

    /// <summary>The pixels of one window.</summary>
    public long Window { get; set; }

    /// <summary>Usable from any thread.</summary>
    public void Add(RasterCache rasterCache, Raster raster)
    {
        lock (waiting)
        {
            waiting.Enqueue((rasterCache, raster));
            held += SizeOf(raster);
            while (held > Windows * Window && waiting.TryDequeue(out var oldest))
            {
                held -= SizeOf(oldest.Raster);
                oldest.Rasters.ForgetUnseen(oldest.Raster);
            }
        }
    }

    private static long SizeOf(Raster raster) => (long)raster.Width * raster.Height;
}
