using System.Diagnostics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Keeps the screen that hides all else moving while something takes long behind it, such as the next scene, which is painted
/// aside until then. Does nothing while nothing is hidden.
/// </summary>
internal sealed class CoverRenderer(Display display, Clock clock) : IDisposable
{
    /// <summary>Seconds between two pictures: often enough for the eye, and seldom enough for the work.</summary>
    private const double Breath = 0.016;

    private SKSurface? aside;
    private SKSizeI size;
    private long lastPicture = Stopwatch.GetTimestamp();
    private double breathed;
    private bool isShowing;

    /// <summary>The moment that is drawn: that of the frame, or later in one that takes long. What moves by itself goes by this.</summary>
    public double Now { get; private set; }

    /// <summary>To be called once in each frame before anything is drawn.</summary>
    public void Begin()
    {
        // A long frame has lived through its time already.
        Now += Math.Max(0, clock.RealDelta - breathed);
        breathed = 0;
        if (display.Cover is null) lastPicture = Stopwatch.GetTimestamp();
    }

    /// <summary>Where the things behind it are painted, so that they are ready when it rises.</summary>
    public SKCanvas Aside(SKCanvas canvas)
    {
        if (aside is null || size != display.Size)
        {
            aside?.Dispose();
            size = display.Size;
            var info = new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
            aside = canvas.Context is { } card ? SKSurface.Create(card, true, info) : SKSurface.Create(info);
        }
        return aside.Canvas;
    }

    /// <summary>To be called between the pieces of long work.</summary>
    public void Refresh()
    {
        if (display.Cover is null || display.Surface is null || isShowing) return;
        var since = Stopwatch.GetElapsedTime(lastPicture).TotalSeconds;
        if (since < Breath) return;
        Now += since;
        breathed += since;
        if (display.Surface.Begin() is { } canvas) Show(canvas);
    }

    /// <summary>Draws it and brings it onto the screen.</summary>
    public void Show(SKCanvas canvas)
    {
        isShowing = true;
        canvas.Clear(display.Background);
        display.DrawCover(canvas);
        isShowing = false;
        display.Surface!.End();
        lastPicture = Stopwatch.GetTimestamp();
    }

    /// <summary>Frees what is not needed before the next one.</summary>
    public void Dispose()
    {
        aside?.Dispose();
        aside = null;
    }
}
