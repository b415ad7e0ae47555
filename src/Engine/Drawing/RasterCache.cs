using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Holds the pixels of one picture for each scale at which it is shown. While the scale changes, the nearest existing pixels are used. As
/// soon as it stays the same, exact ones are rendered.
/// </summary>
internal sealed class RasterCache(Lazy<SKPicture> shapes, SKRect bounds)
{
    private const int MaxSizes = 12;

    private readonly List<Raster> rasters = [];
    private readonly (Vector2 Scale, long Frame)[] requested = new (Vector2, long)[4];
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

    /// <summary>Renders the pixels for a scale before they are needed. Thread-safe. Returns null if they exist already.</summary>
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

    /// <summary>Discards pixels that were rendered ahead, unless they have been drawn since.</summary>
    public void ForgetUnseen(Raster prepared)
    {
        lock (rasters)
        {
            if (prepared.Used == long.MaxValue && rasters.Remove(prepared)) prepared.Dispose();
        }
    }

    /// <summary>Discards pixels that were not drawn since the given frame.</summary>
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

    /// <summary>Whether the same scale was requested one or two frames ago.</summary>
    private bool IsSettled(Vector2 scale, long frame)
    {
        for (var i = 0; i < requested.Length; i++)
        {
            if (requested[i].Scale != scale) continue;
            var since = frame - requested[i].Frame;
            if (since > 0) requested[i].Frame = frame;
            return since is 1 or 2;
        }
        requested[next] = (scale, frame);
        next = (next + 1) % requested.Length;
        return false;
    }

    private Raster Make(Vector2 scale)
    {
        var made = new Raster(shapes, bounds, scale);
        rasters.Add(made);
        return made;
    }

    /// <summary>
    /// Discards the pixels that were drawn least recently, if there are too many: particles have any size, and few sizes are needed again.
    /// Call this only while drawing, because GPU memory can't be freed on other threads.
    /// </summary>
    private void MakeRoom()
    {
        if (rasters.Count < MaxSizes) return;
        var oldest = rasters.MinBy(raster => raster.Used)!;
        oldest.Dispose();
        rasters.Remove(oldest);
    }
}
