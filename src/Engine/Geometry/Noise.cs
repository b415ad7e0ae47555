namespace Pawnhollow.Engine;

/// <summary>Chance with soft hills: neighbouring points have similar values, and the same point always has the same.</summary>
public static class Noise
{
    /// <summary>About 0 to 1, and 0.5 at all whole numbers.</summary>
    public static float At(float x, float y)
    {
        var (left, bottom) = (MathF.Floor(x), MathF.Floor(y));
        var (column, row) = ((int)left, (int)bottom);
        var (toRight, up) = (x - left, y - bottom);
        var lower = Mix(Slope(column, row, toRight, up), Slope(column + 1, row, toRight - 1, up), Soft(toRight));
        var upper = Mix(Slope(column, row + 1, toRight, up - 1), Slope(column + 1, row + 1, toRight - 1, up - 1), Soft(toRight));
        // The steepest hills reach 0.7071 from the middle.
        return Math.Clamp(0.5f + Mix(lower, upper, Soft(up)) * 0.7071f, 0, 1);
    }

    private static float Soft(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private static float Mix(float from, float to, float share) => from + (to - from) * share;

    /// <summary>Each corner of the grid has a direction of its own in which the ground rises.</summary>
    private static float Slope(int column, int row, float x, float y)
    {
        var mixed = unchecked((uint)column * 0x9E3779B1u ^ (uint)row * 0x85EBCA77u);
        mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
        mixed = (mixed ^ mixed >> 12) * 0x297A2D39u;
        var (sine, cosine) = MathF.SinCos((mixed ^ mixed >> 15) * (MathF.Tau / uint.MaxValue));
        return x * cosine + y * sine;
    }
}
