using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A component in front of the world that draws everything below its object itself, such as a canvas of the interface. The
/// <see cref="WorldRenderer"/> skips these objects.
/// </summary>
public interface IOverlay
{
    /// <summary>Overlays with a higher order are in front.</summary>
    int Order { get; }

    /// <inheritdoc cref="Visual.IsRecordable"/>
    bool IsRecordable => false;

    /// <summary>Draws in units of the interface from the upper left corner; see <see cref="Display.CanvasSize"/>.</summary>
    void Draw(SKCanvas canvas);
}
