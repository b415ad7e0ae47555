using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>A place so far inwards from a corner of the window, for each shape that it can have.</summary>
public sealed class CornerPosition(Vector2 anchor, (float X, float Y) wide, (float X, float Y)? square = null, (float X, float Y)? upright = null)
{
    public Vector2 Anchor { get; } = anchor;

    public (float X, float Y) Wide => wide;

    public (float X, float Y) Square => square ?? wide;

    public (float X, float Y) Upright => upright ?? Square;

    /// <summary>Where it stands in a high window, if not in that corner.</summary>
    public Vector2 UprightAnchor { get; init; } = anchor;
}
