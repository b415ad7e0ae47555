using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Where the pictures of a running game go to: a window.</summary>
public interface ISurface
{
    /// <summary>The card that draws, if one does.</summary>
    GpuInfo? Card => null;

    /// <summary>
    /// Whether a canvas still holds the picture before. Then only what has changed since is painted on it, and a canvas that has lost its
    /// picture must not be given again.
    /// </summary>
    bool KeepsPixels => false;

    /// <summary>A cleared or uncleared canvas as large as the display, or null while there is nothing to draw on.</summary>
    SKCanvas? Begin();

    /// <summary>The frame is complete and can be shown.</summary>
    void End();

    /// <summary>The same, with the pixels that are not as they were in the frame before. Null when that may be all of them.</summary>
    void End(IReadOnlyList<SKRectI>? changed) => End();
}
