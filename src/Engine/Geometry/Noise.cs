namespace Pawnhollow.Engine;

/// <summary>Perlin noise: smooth pseudo-random values. The same point always has the same value.</summary>
public static class Noise
{
    /// <summary>Returns a value from 0 to 1. It is 0.5 at all integer coordinates.</summary>
    public static float At(float x, float y)
    {
        var (left, bottom) = (MathF.Floor(x), MathF.Floor(y));
        var (column, row) = ((int)left, (int)bottom);
        var (toRight, up) = (x - left, y - bottom);
        var lower = Mix(Slope(column, row, toRight, up), Slope(column + 1, row, toRight - 1, up), Soft(toRight));
        var upper = Mix(Slope(column, row + 1, toRight, up - 1), Slope(column + 1, row + 1, toRight - 1, up - 1), Soft(toRight));
        // 2D gradient noise is within ±0.7071; scale it to ±0.5.
        return Math.Clamp(0.5f + Mix(lower, upper, Soft(up)) * 0.7071f, 0, 1);
    }

    private static float Soft(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private static float Mix(float from, float to, float share) => from + (to - from) * share;

    /// <summary>Dot product of an offset with the pseudo-random gradient of a grid corner.</summary>
    private static float Slope(int column, int row, float x, float y)
    {
        var mixed = unchecked((uint)column * 0x9E3779B1u ^ (uint)row * 0x85EBCA77u);
        mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
        mixed = (mixed ^ mixed >> 12) * 0x297A2D39u;
        var (sine, cosine) = MathF.SinCos((mixed ^ mixed >> 15) * (MathF.Tau / uint.MaxValue));
        return x * cosine + y * sine;
    }
}
