using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Caches the pixels of something that takes long to paint and looks the same in many frames, such as land that fills the window. While it
/// moves over the canvas, it is painted in each frame, as without a cache.
/// </summary>
/// <typeparam name="TLook">Everything that its appearance depends on, except its position.</typeparam>
/// <param name="display">The display that shows it.</param>
/// <param name="isOpaque">Whether it is fully opaque, which is copied faster.</param>
public sealed class RenderCache<TLook>(Display display, bool isOpaque = false) : IDisposable
    where TLook : struct, IEquatable<TLook>
{
    /// <summary>Opaque pixels are copied without blending.</summary>
    private static readonly SKPaint OpaqueCopy = new() { BlendMode = SKBlendMode.Src };

    private SKSurface? surface;
    private SKImage? image;
    private (SKMatrix Matrix, SKRectI Pixels, nint Card) position;
    private TLook lastLook;

    /// <param name="canvas">The canvas to draw on.</param>
    /// <param name="box">Everything that it covers, in units of the canvas.</param>
    /// <param name="now">Its current appearance.</param>
    /// <param name="paint">Paints it, on this canvas or on another one where it has the same position.</param>
    /// <param name="hidden">The pixels of the canvas that something else covers. They are not painted.</param>
    /// <param name="changing">The parts of the box that change with the appearance; all of it by default.</param>
    public void Draw(SKCanvas canvas, SKRect box, TLook now, Action<SKCanvas> paint, SKRectI hidden = default, IReadOnlyList<SKRect>? changing = null)
    {
        var matrix = canvas.TotalMatrix;
        var pixels = SKRectI.Intersect(SKRectI.Ceiling(matrix.MapRect(box), true), canvas.DeviceClipBounds);
        if (pixels.IsEmpty) return;
        var gpu = canvas.GetGpu();
        var positionNow = (matrix, pixels, gpu?.Handle ?? 0);
        if (canvas is DisplayList displayList)
        {
            canvas.ResetMatrix();
            // The cached position includes the clip bounds, so they must stay the same when only a part of the frame is repainted.
            displayList.RecordClip();
            var fixedHash = HashCode.Combine(matrix, hidden, positionNow == position);
            displayList.Record(pixels, changing is null ? HashCode.Combine(fixedHash, now) : fixedHash, isSolid: isOpaque && hidden.IsEmpty);
            canvas.SetMatrix(matrix);
            foreach (var part in changing ?? []) displayList.Record(part, now.GetHashCode());
            return;
        }
        if (display.Pictures.PictureRenderer.IsExact || positionNow != position)
        {
            if (!display.Pictures.PictureRenderer.IsExact) Reset(positionNow);
            canvas.Save();
            canvas.ResetMatrix();
            if (!hidden.IsEmpty) canvas.ClipRect(hidden, SKClipOperation.Difference);
            canvas.SetMatrix(matrix);
            paint(canvas);
            canvas.Restore();
            return;
        }
        if (image is null || !now.Equals(lastLook)) image = Paint(gpu, paint, image is null ? null : changing);
        lastLook = now;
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

    /// <summary>Copies the image around the hidden part, which is faster than clipping that out.</summary>
    private void CopyAround(SKCanvas canvas, SKImage image, SKRectI all, SKRectI hidden)
    {
        if (hidden.IsEmpty)
        {
            canvas.DrawImage(image, all.Left, all.Top, SKSamplingOptions.Default, isOpaque ? OpaqueCopy : null);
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
            canvas.DrawImage(image, all.Left, all.Top, SKSamplingOptions.Default, isOpaque ? OpaqueCopy : null);
            canvas.Restore();
        }
    }

    private void Reset((SKMatrix Matrix, SKRectI Pixels, nint Card) next)
    {
        image?.Dispose();
        image = null;
        if (next.Pixels.Size != position.Pixels.Size || next.Card != position.Card) Dispose();
        position = next;
    }

    private SKImage Paint(GRRecordingContext? gpu, Action<SKCanvas> paint, IReadOnlyList<SKRect>? parts)
    {
        gpu?.Finish();
        var (matrix, pixels, _) = position;
        var info = new SKImageInfo(pixels.Width, pixels.Height, SKImageInfo.PlatformColorType, isOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul);
        surface ??= gpu is null ? SKSurface.Create(info) : SKSurface.Create(gpu, true, info);
        // Release the snapshot first, or drawing on the surface would copy it.
        image?.Dispose();
        var canvas = surface.Canvas;
        var depth = canvas.Save();
        canvas.SetMatrix(matrix.PostConcat(SKMatrix.CreateTranslation(-pixels.Left, -pixels.Top)));
        if (parts is not null) ClipTo(canvas, parts);
        if (!isOpaque) canvas.Clear();
        paint(canvas);
        canvas.RestoreToCount(depth);
        gpu?.Finish();
        return surface.Snapshot();
    }

    /// <summary>Clips to whole pixels, so that no seam is visible.</summary>
    private static void ClipTo(SKCanvas canvas, IReadOnlyList<SKRect> parts)
    {
        using var all = new SKRegion();
        foreach (var part in parts) all.Op(SKRectI.Ceiling(canvas.TotalMatrix.MapRect(part), true), SKRegionOperation.Union);
        canvas.ClipRegion(all);
    }
}
