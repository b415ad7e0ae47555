namespace Pawnhollow.Shelf;

/// <summary>Interpolates a value over time.</summary>
/// <param name="ease">The easing curve. It may overshoot.</param>
/// <param name="start">The initial value.</param>
/// <param name="end">The final value, set exactly, even if the action is aborted.</param>
/// <param name="duration">In seconds.</param>
/// <param name="updated">Called with each new value.</param>
public abstract class ActionInterpolate<T>(Ease ease, T start, T end, double duration, Action<T>? updated) : ActionBase where T : struct
{
    private double startTime;
    private double progression;

    /// <summary>Raised with each new value.</summary>
    public event Action<T>? Updated = updated;

    /// <summary>The current value; the default of its type before the first frame.</summary>
    public T Value { get; private set; }

    /// <summary>Returns the elapsed share of the duration, from 0 to 1.</summary>
    public double GetProgression() => !HasBegun ? 0 : duration > 0 ? Math.Clamp((Clock.Time - startTime) / duration, 0, 1) : 1;

    public void SetProgression(double share) => startTime = Clock.Time - duration * share;

    /// <summary>Stores the progress, or restores it when resuming. The owner must not update the action while it is paused.</summary>
    public void Pause(bool value)
    {
        if (value) progression = GetProgression();
        else SetProgression(progression);
    }

    protected override void Begin() => startTime = Clock.Time;

    protected override bool Step()
    {
        var elapsed = Clock.Time - startTime;
        if (elapsed >= duration) return false;
        Set(Between(start, end, Interpolation.Interpolate(0, 1, (float)elapsed, (float)duration, ease)));
        return true;
    }

    protected override void Finish() => Set(end);

    protected abstract T Between(T start, T end, float share);

    private void Set(T value)
    {
        Value = value;
        Updated?.Invoke(value);
    }
}
