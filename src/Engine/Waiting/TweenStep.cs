namespace Pawnhollow.Engine;

/// <summary>A value on its way from 0 to 1, handed out once a frame. The last one is exactly the end of the curve.</summary>
internal sealed class TweenStep(double duration, Ease ease, bool real, Action<float> step)
{
    private readonly EasingFunction curve = Interpolation.GetEasingFromEnum(ease);
    private double elapsed;
    private bool arrived;

    /// <summary>Takes one step. True in the frame after the last.</summary>
    public bool Advance(Clock clock)
    {
        if (arrived) return true;
        elapsed += real ? clock.RealDelta : clock.Delta;
        arrived = elapsed >= duration - 1e-9;
        step(arrived ? 1 : curve((float)elapsed, 0, 1, (float)duration));
        return false;
    }
}
