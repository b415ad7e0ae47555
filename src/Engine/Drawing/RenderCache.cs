using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Keeps what takes long to paint and looks the same in many frames, such as land that fills the window. While it moves over the canvas it
/// is painted in each frame, as without this.
/// </summary>
/// <typeparam name="TLook">All that it depends on besides its place.</typeparam>
/// <param name="display">Where it is seen.</param>
/// <param name="isOpaque">Whether nothing shines through, which is copied faster.</param>
public sealed class RenderCache<TLook>(Display display, bool isOpaque = false) : IDisposable
    where TLook : struct, IEquatable<TLook>
{
    /// <summary>What hides all behind it needs not be mixed with that.</summary>
    private static readonly SKPaint Whole = new() { BlendMode = SKBlendMode.Src };

    private SKSurface? surface;
    private SKImage? image;
    private (SKMatrix Matrix, SKRectI Pixels, nint Card) place;
    private TLook look;

    /// <param name="canvas">Where to draw.</param>
    /// <param name="box">All that it covers, in the units of the canvas.</param>
    /// <param name="now">How it looks now.</param>
    /// <param name="paint">Paints it, on this canvas or another on which it has the same place.</param>
    /// <param name="hidden">The pixels of the canvas that something else covers, which are left as they are.</param>
    /// <param name="lively">The parts of the box that depend on how it looks now. All of it, if none are named.</param>
    public void Draw(SKCanvas canvas, SKRect box, TLook now, Action<SKCanvas> paint, SKRectI hidden = default, IReadOnlyList<SKRect>? lively = null)
    {
        var matrix = canvas.TotalMatrix;
        var pixels = SKRectI.Intersect(SKRectI.Ceiling(matrix.MapRect(box), true), canvas.DeviceClipBounds);
        if (pixels.IsEmpty) return;
        var card = canvas.Card();
        var placeNow = (matrix, pixels, card?.Handle ?? 0);
        if (canvas is DisplayList displayList)
        {
            canvas.ResetMatrix();
            // Otherwise its place would not be the same when only a part of it is painted.
            displayList.NoteFrame();
            var still = HashCode.Combine(matrix, hidden, placeNow == place);
            displayList.Record(pixels, lively is null ? HashCode.Combine(still, now) : still, isSolid: isOpaque && hidden.IsEmpty);
            canvas.SetMatrix(matrix);
            foreach (var part in lively ?? []) displayList.Record(part, now.GetHashCode());
            return;
        }
        if (display.Pictures.PictureRenderer.IsExact || placeNow != place)
        {
            if (!display.Pictures.PictureRenderer.IsExact) Forget(placeNow);
            canvas.Save();
            canvas.ResetMatrix();
            if (!hidden.IsEmpty) canvas.ClipRect(hidden, SKClipOperation.Difference);
            canvas.SetMatrix(matrix);
            paint(canvas);
            canvas.Restore();
            return;
        }
        if (image is null || !now.Equals(look)) image = Paint(card, paint, image is null ? null : lively);
        look = now;
        canvas.ResetMatrix();
        CopyAround(canvas, image, pixels, SKRectI.Intersect(hidden, pixels));
        canvas.SetMatrix(matrix);
    }

    public void Dispose()
    {
        image?.Dispose();
        surface?.Dispose();
        (image, surface) = (null, null);
    }

    /// <summary>To copy the parts beside it is faster than to cut it out.</summary>
    private void CopyAround(SKCanvas canvas, SKImage image, SKRectI all, SKRectI hidden)
    {
        if (hidden.IsEmpty)
        {
            canvas.DrawImage(image, all.Left, all.Top, SKSamplingOptions.Default, isOpaque ? Whole : null);
            return;
        }
        Copy(new(all.Left, all.Top, all.Right, hidden.Top));
        Copy(new(all.Left, hidden.Top, hidden.Left, hidden.Bottom));
        Copy(new(hidden.Right, hidden.Top, all.Right, hidden.Bottom));
        Copy(new(all.Left, hidden.Bottom, all.Right, all.Bottom));

        void Copy(SKRectI part)
        {
            if (part.Width <= 0 || part.Height <= 0) return;
            canvas.Save();
            canvas.ClipRect(part);
            canvas.DrawImage(image, all.Left, all.Top, SKSamplingOptions.Default, isOpaque ? Whole : null);
            canvas.Restore();
        }
    }

    private void Forget((SKMatrix Matrix, SKRectI Pixels, nint Card) next)
    {
        image?.Dispose();
        image = null;
        if (next.Pixels.Size != place.Pixels.Size || next.Card != place.Card) Dispose();
        place = next;
    }

    private SKImage Paint(GRRecordingContext? card, Action<SKCanvas> paint, IReadOnlyList<SKRect>? parts)
    {
        card?.Finish();
        var (matrix, pixels, _) = place;
        var info = new SKImageInfo(pixels.Width, pixels.Height, SKImageInfo.PlatformColorType, isOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul);
        surface ??= card is null ? SKSurface.Create(info) : SKSurface.Create(card, true, info);
        // As long as the picture is held, drawing would copy it first.
        image?.Dispose();
        var canvas = surface.Canvas;
        var depth = canvas.Save();
        canvas.SetMatrix(matrix.PostConcat(SKMatrix.CreateTranslation(-pixels.Left, -pixels.Top)));
        if (parts is not null) ClipTo(canvas, parts);
        if (!isOpaque) canvas.Clear();
        paint(canvas);
        canvas.RestoreToCount(depth);
        card?.Finish();
        return surface.Snapshot();
    }

    /// <summary>To whole pixels, so that no seam is seen.</summary>
    private static void ClipTo(SKCanvas canvas, IReadOnlyList<SKRect> parts)
    {
        using var all = new SKRegion();
        foreach (var part in parts) all.Op(SKRectI.Ceiling(canvas.TotalMatrix.MapRect(part), true), SKRegionOperation.Union);
        canvas.ClipRegion(all);
    }
}
