using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>The distance of a control from a corner of the window, for each window shape.</summary>
public sealed class CornerPosition(Vector2 anchor, (float X, float Y) wide, (float X, float Y)? square = null, (float X, float Y)? upright = null)
{
    public Vector2 Anchor { get; } = anchor;

    public (float X, float Y) Wide => wide;

    public (float X, float Y) Square => square ?? wide;

    public (float X, float Y) Upright => upright ?? Square;

    /// <summary>The anchor in a portrait window, if that is not the same corner.</summary>
    public Vector2 UprightAnchor { get; init; } = anchor;
}
