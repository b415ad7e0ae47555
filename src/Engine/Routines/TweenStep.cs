namespace Pawnhollow.Engine;

/// <summary>A tween from 0 to 1 that calls its callback once per frame. The last value is exactly 1.</summary>
public sealed class TweenStep(double duration, Ease ease, bool real, Action<float> step)
{
    /// <summary>
    /// Maximum duration of the first step in seconds. Otherwise, a tween would visibly jump if it began after a long frame, as when the
    /// game is idle.
    /// </summary>
    internal const double MaxFirstStep = 0.07;

    private readonly EasingFunction curve = Interpolation.GetEasingFromEnum(ease);
    private double elapsed;
    private bool isComplete;

    /// <summary>Advances by one frame. Returns true in the frame after the last step.</summary>
    public bool Advance(Clock clock)
    {
        if (isComplete) return true;
        double delta = real ? clock.RealDelta : clock.Delta;
        elapsed += elapsed == 0 ? Math.Min(delta, MaxFirstStep) : delta;
        isComplete = elapsed >= duration - 1e-9;
        step(isComplete ? 1 : curve((float)elapsed, 0, 1, (float)duration));
        return false;
    }
}
