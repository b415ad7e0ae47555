namespace Pawnhollow.Framework;

/// <summary>
/// Runs one tween: calls <c>step</c> once a frame with the eased progress, at the end with exactly 1. Ends early if the target is
/// destroyed.
/// </summary>
internal sealed class TweenRun(IDestroyable target, Clock clock, bool isReal, double duration, Ease ease, Action<float> step)
{
    private readonly EasingFunction curve = Interpolation.GetEasingFromEnum(ease);
    private readonly float length = (float)duration;
    private double elapsed;
    private bool hasArrived;

    /// <summary>Runs the first step at once and one more in each frame. Returns false if the target was destroyed before the end.</summary>
    public async Task<bool> Play(CancellationToken token)
    {
        if (!target.IsAlive) return false;
        if (duration <= 0) step(1);
        else if (!Advance()) await Until(Advance, token);
        return target.IsAlive;
    }

    /// <summary>Runs the next step. Returns true in the frame after the last one, or if the target was destroyed.</summary>
    private bool Advance()
    {
        if (hasArrived || !target.IsAlive) return true;
        elapsed += isReal ? clock.RealDelta : clock.Delta;
        hasArrived = elapsed >= duration - 1e-9;
        step(hasArrived ? 1 : curve((float)elapsed, 0, 1, length));
        return false;
    }
}
