using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Shows the picture of a second camera in the user interface, such as a king on a banner.</summary>
public sealed class CameraView(Camera camera, string? name = null) : Element(name)
{
    /// <summary>The display list can't tell whether the camera's picture has changed.</summary>
    protected internal override bool IsRecordable => false;

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (camera.IsAlive) camera.Draw(canvas, box);
    }
}
