using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// The pixels of one picture for the sizes at which it is shown. At rest it is as sharp as it can be; while it grows or
/// shrinks, the nearest pixels at hand will do.
/// </summary>
internal sealed class Rasters(SKPicture shapes, SKRect bounds)
{
    private readonly List<Raster> rasters = [];
    private readonly (float Scale, long Frame)[] asked = new (float, long)[4];
    private int next;

    public Raster For(float scale, Brush brush)
    {
        var found = Nearest(scale, brush.IsExact) ?? Make(scale);
        found.Used = brush.Frame;
        return found;

        Raster? Nearest(float scale, bool exact)
        {
            Raster? near = null;
            foreach (var raster in rasters)
            {
                if (raster.Fits(scale)) return raster;
                if (raster.Scale >= scale * 0.9f && raster.Scale <= scale * 3 && (near is null || raster.Scale < near.Scale)) near = raster;
            }
            return exact || near is null || IsSettled(scale, brush.Frame) ? null : near;
        }
    }

    /// <summary>Forgets what nobody has looked at since that frame.</summary>
    public void Sweep(long frame) => rasters.RemoveAll(raster =>
    {
        if (raster.Used >= frame) return false;
        raster.Dispose();
        return true;
    });

    public void Clear() => Sweep(long.MaxValue);

    /// <summary>Whether the same size was asked for in a frame before.</summary>
    private bool IsSettled(float scale, long frame)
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

    private Raster Make(float scale)
    {
        var left = (int)MathF.Floor(bounds.Left * scale);
        var top = (int)MathF.Floor(bounds.Top * scale);
        var width = Math.Max((int)MathF.Ceiling(bounds.Right * scale) - left, 1);
        var height = Math.Max((int)MathF.Ceiling(bounds.Bottom * scale) - top, 1);
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Translate(-left, -top);
        surface.Canvas.Scale(scale);
        surface.Canvas.DrawPicture(shapes);
        var made = new Raster(surface.Snapshot(), scale, left, top);
        rasters.Add(made);
        return made;
    }
}
