/*
 * Refits the sprite in each late update, scaling the axes independently, so its aspect ratio isn't
 * kept.
 */
using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Stretches a world sprite to fill the interface element that contains it.</summary>
public sealed class SpriteScaler : Component
{
    [Self] private readonly Sprite sprite = null!;
    [Parent] private readonly Element parent = null!;

    protected override void LateUpdate()
    {
        var own = sprite.Bounds;
        // Empty bounds would make the division below fail.
        if (own.Width <= 0 || own.Height <= 0) return;
        var size = new Vector2(own.Width, own.Height) / Units.PixelsPerUnit;
        var scale = parent.Size / size;
        GameObject.Scale = scale;
        // Takes the parent's middle relative to its pivot, then cancels the sprite's scaled
        // off-centre shift, whose y-axis runs the opposite way.
        GameObject.Position = (Anchor.Middle - parent.Pivot) * parent.Size - new Vector2(own.MidX, -own.MidY) / Units.PixelsPerUnit * scale;
    }
}
