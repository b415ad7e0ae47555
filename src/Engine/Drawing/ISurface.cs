using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Where the pictures of a running game go to: a window.</summary>
public interface ISurface
{
    /// <summary>The card that draws, if one does.</summary>
    GraphicsCard? Card => null;

    /// <summary>A cleared or uncleared canvas as large as the display, or null while there is nothing to draw on.</summary>
    SKCanvas? Begin();

    /// <summary>The frame is complete and can be shown.</summary>
    void End();
}
