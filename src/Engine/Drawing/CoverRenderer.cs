using System.Diagnostics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Keeps the cover animated while something takes long behind it, such as building the next scene. Until the cover is removed, everything
/// behind it is drawn on a surface of its own. Does nothing without a cover.
/// </summary>
internal sealed class CoverRenderer(Display display, Clock clock) : IDisposable
{
    /// <summary>Seconds between two frames of the cover: smooth, but without delaying the work much.</summary>
    private const double FrameTime = 0.016;

    private SKSurface? hiddenSurface;
    private SKSizeI size;
    private long lastRefresh = Stopwatch.GetTimestamp();
    private double addedTime;
    private bool isShowing;

    /// <summary>
    /// The time of the frame that is being drawn, in real seconds. It also advances during a long frame, so animate the cover with it.
    /// </summary>
    public double Now { get; private set; }

    /// <summary>Updates <see cref="Now"/>. Must be called once in each frame, before anything is drawn.</summary>
    public void Begin()
    {
        // Subtract what was added during a long frame.
        Now += Math.Max(0, clock.RealDelta - addedTime);
        addedTime = 0;
        if (display.Cover is null) lastRefresh = Stopwatch.GetTimestamp();
    }

    /// <summary>
    /// Returns the canvas for everything behind the cover. Drawing there makes its pictures ready for when the cover is removed.
    /// </summary>
    public SKCanvas GetHiddenCanvas(SKCanvas canvas)
    {
        if (hiddenSurface is null || size != display.Size)
        {
            hiddenSurface?.Dispose();
            size = display.Size;
            var info = new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
            hiddenSurface = canvas.Context is { } gpu ? SKSurface.Create(gpu, true, info) : SKSurface.Create(info);
        }
        return hiddenSurface.Canvas;
    }

    /// <summary>Draws another frame of the cover if it is time for one. Called between the steps of long work.</summary>
    public void Refresh()
    {
        if (display.Cover is null || display.Surface is null || isShowing) return;
        var since = Stopwatch.GetElapsedTime(lastRefresh).TotalSeconds;
        if (since < FrameTime) return;
        Now += since;
        addedTime += since;
        if (display.Surface.Begin() is { } canvas) Show(canvas);
    }

    /// <summary>Draws the cover and presents the frame.</summary>
    public void Show(SKCanvas canvas)
    {
        isShowing = true;
        canvas.Clear(display.Background);
        display.DrawCover(canvas);
        isShowing = false;
        display.Surface!.End();
        lastRefresh = Stopwatch.GetTimestamp();
    }

    /// <summary>Frees the surface until there is another cover.</summary>
    public void Dispose()
    {
        hiddenSurface?.Dispose();
        hiddenSurface = null;
    }
}
