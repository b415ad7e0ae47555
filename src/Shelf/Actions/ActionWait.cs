namespace Pawnhollow.Shelf;

/// <summary>Waits, for use in a series.</summary>
/// <param name="length">In seconds, measured with the fixed-step clock.</param>
public sealed class ActionWait(double length = 0) : ActionBase
{
    private double start;

    public override void ToTheEnd() => length = 0;

    protected override void Begin() => start = Clock.FixedTime;

    protected override bool Step() => Clock.FixedTime <= start + length;
}
