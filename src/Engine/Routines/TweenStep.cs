namespace Pawnhollow.Engine;

/// <summary>A value on its way from 0 to 1, handed out once a frame. The last one is exactly the end of the curve.</summary>
internal sealed class TweenStep(double duration, Ease ease, bool real, Action<float> step)
{
    /// <summary>What begins after a long frame, as in a game at rest, is not seen to jump.</summary>
    private const double LongestStart = 0.07;

    private readonly EasingFunction curve = Interpolation.GetEasingFromEnum(ease);
    private double elapsed;
    private bool arrived;

    /// <summary>Takes one step. True in the frame after the last.</summary>
    public bool Advance(Clock clock)
    {
        if (arrived) return true;
        double passed = real ? clock.RealDelta : clock.Delta;
        elapsed += elapsed == 0 ? Math.Min(passed, LongestStart) : passed;
        arrived = elapsed >= duration - 1e-9;
        step(arrived ? 1 : curve((float)elapsed, 0, 1, (float)duration));
        return false;
    }
}
