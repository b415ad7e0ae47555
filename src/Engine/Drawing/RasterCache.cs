using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// The pixels of one picture for the sizes at which it is shown. At rest it is as sharp as it can be; while it grows or
/// shrinks, the nearest pixels at hand will do.
/// </summary>
internal sealed class RasterCache(Lazy<SKPicture> shapes, SKRect bounds)
{
    private const int MaxSizes = 12;

    private readonly List<Raster> rasters = [];
    private readonly (Vector2 Scale, long Frame)[] asked = new (Vector2, long)[4];
    private int next;

    public Raster For(Vector2 scale, PictureRenderer pictureRenderer)
    {
        lock (rasters)
        {
            var found = Find(scale, pictureRenderer);
            if (found is null)
            {
                MakeRoom();
                found = Make(scale);
            }
            found.Used = pictureRenderer.Frame;
            return found;
        }
    }

    /// <summary>Makes the pixels for a size before they are needed, from any thread. Null when they are there.</summary>
    public Raster? Prepare(Vector2 scale)
    {
        lock (rasters)
        {
            if (rasters.Exists(raster => raster.Fits(scale))) return null;
            var made = Make(scale);
            made.Used = long.MaxValue;
            _ = made.Image;
            return made;
        }
    }

    /// <summary>Forgets pixels that were prepared, unless they were drawn since.</summary>
    public void ForgetUnseen(Raster prepared)
    {
        lock (rasters)
        {
            if (prepared.Used == long.MaxValue && rasters.Remove(prepared)) prepared.Dispose();
        }
    }

    /// <summary>Forgets what was not drawn since that frame.</summary>
    public void Sweep(long frame)
    {
        lock (rasters)
        {
            rasters.RemoveAll(raster =>
            {
                if (raster.Used >= frame && frame < long.MaxValue) return false;
                raster.Dispose();
                return true;
            });
        }
    }

    public void Clear() => Sweep(long.MaxValue);

    private Raster? Find(Vector2 scale, PictureRenderer pictureRenderer)
    {
        Raster? near = null;
        foreach (var raster in rasters)
        {
            if (raster.Fits(scale)) return raster;
            if (raster.IsNear(scale) && (near is null || raster.Scale.X < near.Scale.X)) near = raster;
        }
        return pictureRenderer.IsExact || near is null || IsSettled(scale, pictureRenderer.Frame) ? null : near;
    }

    /// <summary>Whether the same size was asked for in a frame before.</summary>
    private bool IsSettled(Vector2 scale, long frame)
    {
        for (var i = 0; i < asked.Length; i++)
        {
            if (asked[i].Scale != scale) continue;
            var since = frame - asked[i].Frame;
            if (since > 0) asked[i].Frame = frame;
            return since is 1 or 2;
        }
        asked[next] = (scale, frame);
        next = (next + 1) % asked.Length;
        return false;
    }

    private Raster Make(Vector2 scale)
    {
        var made = new Raster(shapes, bounds, scale);
        rasters.Add(made);
        return made;
    }

    /// <summary>
    /// Sparks and snowflakes come in any size, and only few of them are seen again. What lies on the graphics card can only be freed where it
    /// is drawn.
    /// </summary>
    private void MakeRoom()
    {
        if (rasters.Count < MaxSizes) return;
        var oldest = rasters.MinBy(raster => raster.Used)!;
        oldest.Dispose();
        rasters.Remove(oldest);
    }
}
