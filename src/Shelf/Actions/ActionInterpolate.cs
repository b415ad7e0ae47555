/*
 * Blends two floats linearly by the share that the base class has already eased, which may exceed
 * 1.
 */
namespace Pawnhollow.Shelf;

/// <summary>Interpolates a number.</summary>
public sealed class ActionInterpolate(Ease ease, float start, float end, double duration, Action<float>? updated = null)
    : ActionInterpolate<float>(ease, start, end, duration, updated)
{
    protected override float Between(float start, float end, float share) => start + (end - start) * share;
}
