using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Caches a puppet as one bitmap, for machines without a GPU, where painting all parts of all puppets in every frame would take too long.
/// Another thread repaints the bitmaps in ambient frames. While a puppet moves fast, its bitmap is repainted every second frame, or every
/// fourth if it is large, in turn with other puppets.
/// </summary>
internal sealed class PuppetBitmapCache(PuppetRenderer renderer, int number) : IDisposable
{
    /// <summary>
    /// Size limit of a bitmap, in pixels. Caching pays for small characters with many parts, not for a large sea with few.
    /// </summary>
    private const int MaxPixels = 750_000;

    private const int Large = 150_000;

    /// <summary>Repaint only after a part has moved this many pixels. Smaller movements are invisible.</summary>
    private const float MinMovement = 0.4f;

    /// <summary>Repaint a large bitmap only after a part has moved this many pixels.</summary>
    private const float MinLargeMovement = 0.9f;

    /// <summary>Pixels painted beyond the window's edge, for puppets that come into view before the next repaint.</summary>
    private const int Margin = 16;

    private readonly Lock painting = new();
    private SKBitmap? pixels;
    private SKImage? image;
    private SKCanvas? canvas;

    /// <summary>
    /// What the bitmap shows in this frame. Another thread may repaint it between two frames, and reads this to erase the old picture.
    /// </summary>
    private Look now;

    /// <summary>What the bitmap shows once <see cref="parts"/> are painted.</summary>
    private Look next;

    /// <summary>Input of the next repaint: bounds in the window, the drawing, and its transform.</summary>
    private (SKRectI Box, PuppetRig Figure, Matrix3x2 Place)? wanted;

    private List<DrawnPuppetPart> drawnParts = [];

    /// <summary>Movement of the parts at the last check, in pixels, if it was too small for a repaint.</summary>
    private float skippedMovement;

    /// <summary>Real time of the last check, in seconds.</summary>
    private double lastCheck;

    private long lastFrame = -1;
    private int paintings;

    /// <summary>Recorded parts that are not painted into the bitmap yet.</summary>
    private SKPicture? parts;

    private bool IsLarge => pixels is not null && pixels.Width * pixels.Height > Large;

    /// <summary>Speed of the limbs at the last check. Above 1, movements would look jerky at the idle frame rate.</summary>
    public float LimbSpeed { get; private set; }

    /// <summary>Whether a puppet with these bounds is drawn faster from a bitmap.</summary>
    public static bool IsFaster(SKCanvas target, SKRect pixels)
    {
        var seen = Seen(target, pixels);
        return seen.Width * seen.Height <= MaxPixels;
    }

    /// <param name="target">The canvas to draw on.</param>
    /// <param name="puppetRig">The drawing.</param>
    /// <param name="place">Transform from the drawing to the target's pixels.</param>
    /// <param name="frame">Number of the current frame.</param>
    /// <param name="layerPaint">Tint and opacity of the whole puppet.</param>
    /// <returns>True for the first call in a frame. Then <see cref="PrepareNext"/> must be called after the frame, to prepare the next
    /// bitmap.</returns>
    public bool Draw(SKCanvas target, PuppetRig puppetRig, in Matrix3x2 place, long frame, SKPaint? layerPaint)
    {
        // A puppet scaled to zero has no pixels.
        if (place.GetDeterminant() == 0) return false;
        // In a frame, the display list is recorded first and the window painted later. Both must show the same bitmap.
        var isFirst = frame != lastFrame;
        if (isFirst)
        {
            lastFrame = frame;
            Paint();
            now = next;
            wanted = (Seen(target, place.Around(puppetRig.Reach)), puppetRig, place);
            if (canvas is null || !IsNear(place))
            {
                Prepare(isUrgent: true);
                Paint();
                now = next;
            }
        }
        if (image is null) return false;
        if (!now.Touched.IsEmpty)
        {
            var movement = place.Translation - now.Place.Translation;
            var seen = (SKRect)now.Touched;
            seen.Offset(now.Corner.X + MathF.Round(movement.X), now.Corner.Y + MathF.Round(movement.Y));
            target.ResetMatrix();
            if (target is DisplayList displayList) Record(displayList, seen, place, layerPaint);
            else target.DrawImage(image, now.Touched, seen, SKSamplingOptions.Default, layerPaint);
        }
        return isFirst;
    }

    /// <summary>Prepares the next repaint if it is due. Call it after the current bitmap has been drawn.</summary>
    /// <param name="isDue">Repaints now, even if it is not this puppet's turn.</param>
    /// <param name="hasTime">Whether the next frame has time to paint the bitmap. If not, another thread is started for that.</param>
    public void PrepareNext(bool isDue = false, bool hasTime = false)
    {
        if (wanted is null || !isDue && (lastFrame + number) % (IsLarge ? 4 : 2) != 0) return;
        var time = renderer.Now;
        LimbSpeed = Prepare() / (renderer.MaxLimbStep * renderer.MotionToleranceFactor * IncrementalRenderer.MotionScaleFor(time - lastCheck));
        lastCheck = time;
        if (parts is not null && !hasTime) ThreadPool.UnsafeQueueUserWorkItem(static cache => cache.Paint(), this, preferLocal: false);
    }

    public void Dispose()
    {
        lock (painting)
        {
            parts?.Dispose();
            canvas?.Dispose();
            image?.Dispose();
            pixels?.Dispose();
            (parts, canvas, image, pixels) = (null, null, null, null);
        }
        now = next = default;
        drawnParts.Clear();
    }

    /// <summary>Whether the bitmap can still be used: same scale and rotation, and moved by less than the painted margin.</summary>
    private bool IsNear(in Matrix3x2 place)
    {
        var painted = now.Place;
        return (place.M11, place.M12, place.M21, place.M22) == (painted.M11, painted.M12, painted.M21, painted.M22)
            && Math.Max(Math.Abs(place.M31 - painted.M31), Math.Abs(place.M32 - painted.M32)) < Margin;
    }

    /// <summary>Returns the visible part of the bounds, with a margin.</summary>
    private static SKRectI Seen(SKCanvas target, SKRect all)
    {
        var window = target.DeviceClipBounds;
        window.Inflate(Margin, Margin);
        return SKRectI.Intersect(SKRectI.Ceiling(all, true), window);
    }

    private void Record(DisplayList displayList, SKRect seen, in Matrix3x2 place, SKPaint? layerPaint)
    {
        displayList.Record(seen, HashCode.Combine(this, now, (SKColor?)layerPaint?.Color, layerPaint?.ColorFilter),
            layerPaint is null ? 1 : layerPaint.Color.Alpha / 255f,
            spot: new(place.M31, place.M32));
    }

    /// <summary>
    /// Records the parts for the next repaint. Returns how many pixels a limb has moved since the last check; 0 if no repaint is needed.
    /// </summary>
    private float Prepare(bool isUrgent = false)
    {
        var (box, puppetRig, place) = wanted!.Value;
        wanted = null;
        if (box.IsEmpty)
        {
            Dispose();
            return 0;
        }
        if (pixels is null || box.Width > pixels.Width || box.Height > pixels.Height)
        {
            Dispose();
            pixels = new SKBitmap(new SKImageInfo(box.Width, box.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
            canvas = new SKCanvas(pixels);
            // Shares the bitmap's memory. An image made from the bitmap would copy it in every frame.
            image = SKImage.FromPixels(pixels.PeekPixels());
        }
        using var recorder = new SKPictureRecorder();
        renderer.Draw(recorder.BeginRecording(SKRect.Create(pixels.Width, pixels.Height)), puppetRig,
            place * Matrix3x2.CreateTranslation(-box.Left, -box.Top));
        var touched = SKRectI.Intersect(SKRectI.Ceiling(renderer.DrawnBounds, true), new SKRectI(0, 0, pixels.Width, pixels.Height));
        var drawn = recorder.EndRecording();
        var movement = renderer.DistanceFrom(drawnParts);
        if (movement?.All < (IsLarge ? MinLargeMovement : MinMovement) * renderer.MotionToleranceFactor && !isUrgent)
        {
            drawn.Dispose();
            skippedMovement = movement.Value.All;
            return 0;
        }
        var limbs = (movement?.Limbs ?? 0) - skippedMovement;
        skippedMovement = 0;
        drawnParts = renderer.TakeDrawnParts(drawnParts);
        next = new Look(place, box.Location, touched, ++paintings);
        lock (painting) parts = drawn;
        return limbs;
    }

    /// <summary>
    /// Paints the recorded parts, if that is still to be done. Runs on another thread or in the next frame, whichever comes first.
    /// </summary>
    private void Paint()
    {
        lock (painting)
        {
            if (parts is null) return;
            pixels!.Erase(SKColors.Empty, now.Touched);
            canvas!.DrawPicture(parts);
            parts.Dispose();
            parts = null;
        }
    }

    /// <param name="Place">Transform from the drawing to the window's pixels.</param>
    /// <param name="Corner">Position of the bitmap in the window.</param>
    /// <param name="Touched">The part of the bitmap that is not empty.</param>
    /// <param name="Number">Number of this repaint.</param>
    private readonly record struct Look(Matrix3x2 Place, SKPointI Corner, SKRectI Touched, int Number);
}
