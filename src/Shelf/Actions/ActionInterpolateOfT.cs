namespace Pawnhollow.Shelf;

/// <summary>Leads a value from one end to the other.</summary>
/// <param name="ease">A curve that overshoots does so.</param>
/// <param name="start">The value at the beginning.</param>
/// <param name="end">It is exactly this when all is over, also when it was broken off.</param>
/// <param name="duration">In seconds.</param>
/// <param name="updated">Takes each new value.</param>
public abstract class ActionInterpolate<T>(Ease ease, T start, T end, double duration, Action<T>? updated) : ActionBase where T : struct
{
    private double startTime;
    private double progression;

    /// <summary>Takes each new value.</summary>
    public event Action<T>? Updated = updated;

    /// <summary>Nothing before the first frame.</summary>
    public T Value { get; private set; }

    /// <summary>How much of its time has passed, from 0 to 1.</summary>
    public double GetProgression() => !HasBegun ? 0 : duration > 0 ? Math.Clamp((Clock.Time - startTime) / duration, 0, 1) : 1;

    public void SetProgression(double share) => startTime = Clock.Time - duration * share;

    /// <summary>Remembers how far it is, and goes on from there afterwards. Its owner does not step it meanwhile.</summary>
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
