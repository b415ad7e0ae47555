namespace Pawnhollow.Shelf;

/// <summary>Leads a number from one end to the other.</summary>
public sealed class ActionInterpolate(Ease ease, float start, float end, double duration, Action<float>? updated = null)
    : ActionInterpolate<float>(ease, start, end, duration, updated)
{
    protected override float Between(float start, float end, float share) => start + (end - start) * share;
}
