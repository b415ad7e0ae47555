using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>The target for the frames of a running game: a window.</summary>
public interface ISurface
{
    /// <summary>The GPU that renders, or null for software rendering.</summary>
    GpuInfo? Gpu => null;

    /// <summary>
    /// Whether the canvas still holds the previous frame, so that only changes are painted on it. If it has lost its pixels,
    /// <see cref="Begin"/> must return a new canvas.
    /// </summary>
    bool KeepsPixels => false;

    /// <summary>
    /// Begins a frame. Returns a canvas as large as the display, cleared or not, or null while there is nothing to draw on.
    /// </summary>
    SKCanvas? Begin();

    /// <summary>Presents the finished frame.</summary>
    void End();

    /// <summary>
    /// Presents the finished frame, with the areas that have changed since the previous one. Null if everything may have changed.
    /// </summary>
    void End(IReadOnlyList<SKRectI>? changed) => End();
}
