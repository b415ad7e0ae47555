namespace Pawnhollow.Shelf;

public static class NumberExtensions
{
    /// <summary>Subtracts as many whole steps as fit into a number, and returns how many these were. A negative number stays as it is.</summary>
    public static int TakeSteps(this ref float value, float step)
    {
        var count = Math.Max(0, (int)(value / step));
        value -= count * step;
        return count;
    }
}
