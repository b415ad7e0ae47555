using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Shows in the interface what a second camera sees: a king on a banner, a friend far away.</summary>
public sealed class CameraView(Camera camera, string? name = null) : Element(name)
{
    /// <summary>All kinds of things are seen in it.</summary>
    protected internal override bool IsRecordable => false;

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (camera.IsAlive) camera.Draw(canvas, box);
    }
}
