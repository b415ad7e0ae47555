using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Interpolates a 2D point with its height above the ground.</summary>
public sealed class ActionInterpolateVec3(Ease ease, Vector3 start, Vector3 end, double duration, Action<Vector3>? updated = null)
    : ActionInterpolate<Vector3>(ease, start, end, duration, updated)
{
    protected override Vector3 Between(Vector3 start, Vector3 end, float share) => start + (end - start) * share;
}
