namespace Pawnhollow.Framework;

/// <summary>
/// Leads something along a curve, a step in each frame. The last step is exactly at the end; who dies on the way ends it.
/// </summary>
internal sealed class TweenRun(IDestroyable target, Clock clock, bool isReal, double duration, Ease ease, Action<float> step)
{
    private readonly EasingFunction curve = Interpolation.GetEasingFromEnum(ease);
    private readonly float length = (float)duration;
    private double elapsed;
    private bool hasArrived;

    /// <summary>Takes the first step at once, and the others while a caller waits. False when the target died on the way.</summary>
    public async Task<bool> Play(CancellationToken token)
    {
        if (!target.IsAlive) return false;
        if (duration <= 0) step(1);
        else if (!Advance()) await Until(Advance, token);
        return target.IsAlive;
    }

    /// <summary>True in the frame after the last step.</summary>
    private bool Advance()
    {
        if (hasArrived || !target.IsAlive) return true;
        elapsed += isReal ? clock.RealDelta : clock.Delta;
        hasArrived = elapsed >= duration - 1e-9;
        step(hasArrived ? 1 : curve((float)elapsed, 0, 1, length));
        return false;
    }
}
