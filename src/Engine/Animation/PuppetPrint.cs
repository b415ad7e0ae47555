using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A picture of a whole puppet, for machines without a graphics card. There a board full of pieces would take too long if all
/// their parts were painted in every frame. So each is painted in every second one, half of them at a time; in between its picture
/// is copied to where it is. What is large, such as a palm in a corner of the window, sways slowly, and is painted more seldom.
/// </summary>
internal sealed class PuppetPrint(FigurePainter painter, int number) : IDisposable
{
    /// <summary>The many parts of small characters are worth it; the few ones of a large sea are not.</summary>
    private const int MostPixels = 330_000;

    private const int Large = 150_000;

    /// <summary>So many pixels beyond the edge of the window are painted too, for whoever comes in until the next time.</summary>
    private const int Margin = 16;

    private SKBitmap? pixels;
    private SKImage? image;
    private SKCanvas? canvas;
    private Matrix3x2 painted;
    private SKPointI corner;

    /// <summary>The part of the pixels in which there is anything.</summary>
    private SKRectI touched;

    /// <summary>Whether a puppet that reaches so far is painted faster with a print.</summary>
    public static bool IsWorthIt(SKCanvas target, SKRect pixels)
    {
        var seen = Seen(target, pixels);
        return seen.Width * seen.Height <= MostPixels;
    }

    /// <param name="target">Where it is seen.</param>
    /// <param name="figure">What it looks like.</param>
    /// <param name="place">From the drawing to the pixels of the target.</param>
    /// <param name="frame">The number of the frame.</param>
    /// <param name="veil">Colours and fades it as a whole.</param>
    public void Draw(SKCanvas target, Figure figure, in Matrix3x2 place, long frame, SKPaint? veil)
    {
        // Whoever has shrunk to nothing has no picture.
        if (place.GetDeterminant() == 0) return;
        var pause = canvas is not null && pixels!.Width * pixels.Height > Large ? 4 : 2;
        if (canvas is null || (frame + number) % pause == 0 || !IsNear(place)) Paint(target, figure, place);
        if (image is null || touched.IsEmpty) return;
        var way = place.Translation - painted.Translation;
        var seen = (SKRect)touched;
        seen.Offset(corner.X + MathF.Round(way.X), corner.Y + MathF.Round(way.Y));
        target.ResetMatrix();
        target.DrawImage(image, touched, seen, SKSamplingOptions.Default, veil);
    }

    public void Dispose()
    {
        canvas?.Dispose();
        image?.Dispose();
        pixels?.Dispose();
        (canvas, image, pixels, touched) = (null, null, null, SKRectI.Empty);
    }

    /// <summary>Whether it stands there in the same shape, and has brought nothing into view that is not painted.</summary>
    private bool IsNear(in Matrix3x2 place) =>
        (place.M11, place.M12, place.M21, place.M22) == (painted.M11, painted.M12, painted.M21, painted.M22)
        && Math.Max(Math.Abs(place.M31 - painted.M31), Math.Abs(place.M32 - painted.M32)) < Margin;

    /// <summary>The part in view, with a little around it.</summary>
    private static SKRectI Seen(SKCanvas target, SKRect all)
    {
        var window = target.DeviceClipBounds;
        window.Inflate(Margin, Margin);
        return SKRectI.Intersect(SKRectI.Ceiling(all, true), window);
    }

    private void Paint(SKCanvas target, Figure figure, in Matrix3x2 place)
    {
        var box = Seen(target, place.Around(figure.Reach));
        if (box.IsEmpty)
        {
            Dispose();
            return;
        }
        if (pixels is null || box.Width > pixels.Width || box.Height > pixels.Height)
        {
            Dispose();
            pixels = new SKBitmap(new SKImageInfo(box.Width, box.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
            canvas = new SKCanvas(pixels);
            // Looks at the pixels themselves: an image made of a bitmap would copy them in every frame.
            image = SKImage.FromPixels(pixels.PeekPixels());
        }
        painted = place;
        corner = box.Location;
        pixels.Erase(SKColors.Empty, touched);
        painter.Draw(canvas!, figure, place * Matrix3x2.CreateTranslation(-box.Left, -box.Top));
        touched = SKRectI.Intersect(SKRectI.Ceiling(painter.Touched, true), new SKRectI(0, 0, pixels.Width, pixels.Height));
    }
}
