/*
 * Blends both coordinates with the same eased share, so the point stays on the straight line
 * through start and end.
 */
using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Interpolates a 2D point.</summary>
public sealed class ActionInterpolateVec(Ease ease, Vector2 start, Vector2 end, double duration, Action<Vector2>? updated = null)
    : ActionInterpolate<Vector2>(ease, start, end, duration, updated)
{
    protected override Vector2 Between(Vector2 start, Vector2 end, float share) => start + (end - start) * share;
}
