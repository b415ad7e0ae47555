using System.Numerics;

namespace Pawnhollow;

/// <summary>A point of a <see cref="Line"/>: a corner, or an arc that lies against both of its edges.</summary>
/// <param name="Position">Where the two edges would meet.</param>
/// <param name="SmoothStrength">
/// How far the middle of the arc lies from the corner; 0 for a plain corner. It is never more than the edges have room for.
/// </param>
public readonly record struct AnchorPoint(Vector2 Position, float SmoothStrength = 0)
{
    public bool IsRounded => SmoothStrength > 0;
}
