using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Shows the picture of a second camera in the user interface, such as a king on a banner.</summary>
public sealed class CameraView(Camera camera, string? name = null) : Element(name)
{
    /// <summary>False, because the display list can't detect a change of the camera's picture.</summary>
    protected override bool IsRecordable => false;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (camera.IsAlive) camera.Draw(canvas, box);
    }
}
