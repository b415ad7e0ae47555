using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A picture of a whole puppet, for machines without a graphics card. There a board full of pieces would take too long if all
/// their parts were painted in every frame. So each is painted for every second one, half of them at a time, by other threads while the
/// frame before goes on; its picture is copied to where it is. What is large, such as a palm in a corner of the window, sways slowly, and
/// is painted more seldom.
/// </summary>
internal sealed class PuppetBitmapCache(PuppetRenderer renderer, int number) : IDisposable
{
    /// <summary>
    /// The largest picture that a print may have, in pixels. It is worth it for small characters with many parts, not for a large sea with
    /// few.
    /// </summary>
    private const int MaxPixels = 750_000;

    private const int Large = 150_000;

    /// <summary>How many pixels a part has to go before the puppet is painted anew. Less than that is not seen.</summary>
    private const float ShortestWay = 0.4f;

    /// <summary>The same for what is large.</summary>
    private const float ShortestLargeWay = 0.9f;

    /// <summary>So many pixels beyond the edge of the window are painted too, for objects that come into view until the next time.</summary>
    private const int Margin = 16;

    private readonly Lock painting = new();
    private SKBitmap? pixels;
    private SKImage? image;
    private SKCanvas? canvas;

    /// <summary>What the pixels show, and what they will show next. Only that one is painted by another thread.</summary>
    private Look now;
    private Look next;

    /// <summary>What the next picture will show: the pixels of the window, the drawing, and its place.</summary>
    private (SKRectI Box, PuppetRig Figure, Matrix3x2 Place)? wanted;

    private List<DrawnPuppetPart> strokes = [];

    /// <summary>How far its parts had gone when they were looked at last, in pixels, if that was too little to paint them anew.</summary>
    private float gone;

    /// <summary>When it was looked last how far its parts had gone, in real seconds.</summary>
    private double looked;

    private long lastFrame = -1;
    private int paintings;

    /// <summary>The parts that are still to be painted for the next look.</summary>
    private SKPicture? parts;

    private bool IsLarge => pixels is not null && pixels.Width * pixels.Height > Large;

    /// <summary>How fast its parts moved when it was painted last. Above 1 an eye would follow them.</summary>
    public float Haste { get; private set; }

    /// <summary>Whether a puppet that reaches so far is painted faster with a print.</summary>
    public static bool IsWorthIt(SKCanvas target, SKRect pixels)
    {
        var seen = Seen(target, pixels);
        return seen.Width * seen.Height <= MaxPixels;
    }

    /// <param name="target">Where it is seen.</param>
    /// <param name="puppetRig">What it looks like.</param>
    /// <param name="place">From the drawing to the pixels of the target.</param>
    /// <param name="frame">The number of the frame.</param>
    /// <param name="veil">Colours and fades it as a whole.</param>
    /// <returns>Whether it is drawn for the first time in this frame, and has to go on when that is over.</returns>
    public bool Draw(SKCanvas target, PuppetRig puppetRig, in Matrix3x2 place, long frame, SKPaint? veil)
    {
        // A puppet that has shrunk to nothing has no picture.
        if (place.GetDeterminant() == 0) return false;
        // A sketch comes before the picture itself, which shows the same.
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
            var way = place.Translation - now.Place.Translation;
            var seen = (SKRect)now.Touched;
            seen.Offset(now.Corner.X + MathF.Round(way.X), now.Corner.Y + MathF.Round(way.Y));
            target.ResetMatrix();
            if (target is DisplayList displayList) Note(displayList, seen, place, veil);
            else target.DrawImage(image, now.Touched, seen, SKSamplingOptions.Default, veil);
        }
        return isFirst;
    }

    /// <summary>Has its next picture painted, if it is time for that. This one must have been copied.</summary>
    /// <param name="isDue">Whether it is time also for those who only breathe.</param>
    /// <param name="hasTime">Whether the next frame has time to paint it: waking another thread costs something too.</param>
    public void GoOn(bool isDue = false, bool hasTime = false)
    {
        if (wanted is null || !isDue && (lastFrame + number) % (IsLarge ? 4 : 2) != 0) return;
        var now = renderer.Now;
        Haste = Prepare() / (renderer.LongestWay * renderer.Slack * IncrementalRenderer.PaceOf(now - looked));
        looked = now;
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
        strokes.Clear();
    }

    /// <summary>Whether it stands there in the same shape, and has brought nothing into view that is not painted.</summary>
    private bool IsNear(in Matrix3x2 place)
    {
        var painted = now.Place;
        return (place.M11, place.M12, place.M21, place.M22) == (painted.M11, painted.M12, painted.M21, painted.M22)
            && Math.Max(Math.Abs(place.M31 - painted.M31), Math.Abs(place.M32 - painted.M32)) < Margin;
    }

    /// <summary>The part in view, with a little around it.</summary>
    private static SKRectI Seen(SKCanvas target, SKRect all)
    {
        var window = target.DeviceClipBounds;
        window.Inflate(Margin, Margin);
        return SKRectI.Intersect(SKRectI.Ceiling(all, true), window);
    }

    private void Note(DisplayList displayList, SKRect seen, in Matrix3x2 place, SKPaint? veil)
    {
        displayList.Record(seen, HashCode.Combine(this, now, (SKColor?)veil?.Color, veil?.ColorFilter), veil is null ? 1 : veil.Color.Alpha / 255f,
            spot: new(place.M31, place.M32));
    }

    /// <summary>Finds out what is to be painted, and how many pixels a limb has gone since the last time.</summary>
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
            // Looks at the pixels themselves: an image made of a bitmap would copy them in every frame.
            image = SKImage.FromPixels(pixels.PeekPixels());
        }
        using var recorder = new SKPictureRecorder();
        renderer.Draw(recorder.BeginRecording(SKRect.Create(pixels.Width, pixels.Height)), puppetRig,
            place * Matrix3x2.CreateTranslation(-box.Left, -box.Top));
        var touched = SKRectI.Intersect(SKRectI.Ceiling(renderer.Touched, true), new SKRectI(0, 0, pixels.Width, pixels.Height));
        var drawn = recorder.EndRecording();
        var way = renderer.WaySince(strokes);
        if (way?.All < (IsLarge ? ShortestLargeWay : ShortestWay) * renderer.Slack && !isUrgent)
        {
            drawn.Dispose();
            gone = way.Value.All;
            return 0;
        }
        var limbs = (way?.Limbs ?? 0) - gone;
        gone = 0;
        strokes = renderer.Take(strokes);
        next = new Look(place, box.Location, touched, ++paintings);
        lock (painting) parts = drawn;
        return limbs;
    }

    /// <summary>Paints what was prepared, unless that has been done: another thread or the next frame does it, as it comes.</summary>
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

    /// <param name="Place">From the drawing to the pixels of the window.</param>
    /// <param name="Corner">Where the pixels lie in the window.</param>
    /// <param name="Touched">The part of the pixels in which there is anything.</param>
    /// <param name="Number">Counts how often it was painted.</param>
    private readonly record struct Look(Matrix3x2 Place, SKPointI Corner, SKRectI Touched, int Number);
}
