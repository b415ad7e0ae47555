using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A component that lies over the world and draws all below its object by itself, such as a canvas of the interface. The
/// world leaves out what belongs to it.
/// </summary>
public interface IOverlay
{
    /// <summary>Larger ones lie in front of smaller ones.</summary>
    int Order { get; }

    /// <inheritdoc cref="Visual.IsRecordable"/>
    bool IsNoted => false;

    /// <summary>Draws in canvas units from the upper left corner; see <see cref="Display.CanvasSize"/>.</summary>
    void Draw(SKCanvas canvas);
}
