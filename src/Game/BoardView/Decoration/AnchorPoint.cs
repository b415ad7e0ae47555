using System.Numerics;

namespace Pawnhollow;

/// <summary>A point of a <see cref="Line"/>: a sharp corner, or one rounded by an arc.</summary>
/// <param name="Position">The point where the two edges meet without rounding.</param>
/// <param name="SmoothStrength">Distance from the corner to the centre of the arc; 0 for a sharp corner. Limited by the length of the
/// edges.</param>
public readonly record struct AnchorPoint(Vector2 Position, float SmoothStrength = 0)
{
    public bool IsRounded => SmoothStrength > 0;
}
