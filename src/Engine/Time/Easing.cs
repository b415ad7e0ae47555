namespace Pawnhollow.Engine;

/// <summary>
/// The 41 easing curves, each named like its <see cref="Ease"/>. All use single precision, because stored animations and tests depend on
/// the exact values.
/// </summary>
public static class Easing
{
    private const float HalfPi = 1.5707964f;
    private const float Pi = 3.1415927f;
    private const float TwoPi = 6.2831855f;
    private const float Overshoot = 1.70158f;
    private const float OvershootBothWays = Overshoot * 1.525f;
    private const float Period = 0.3f;
    private const float PeriodBothWays = 0.3f * 1.5f;

    public static float Linear(float t, float b, float c, float d) => c * t / d + b;

    public static float QuadOut(float t, float b, float c, float d)
    {
        var x = t / d;
        return -c * x * (x - 2) + b;
    }

    public static float QuadIn(float t, float b, float c, float d)
    {
        var x = t / d;
        return c * x * x + b;
    }

    public static float QuadInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        return y < 1 ? c / 2 * y * y + b : -c / 2 * ((y - 1) * (y - 3) - 1) + b;
    }

    public static float QuadOutIn(float t, float b, float c, float d) => OutIn(QuadOut, QuadIn, t, b, c, d);

    public static float ExpoOut(float t, float b, float c, float d) =>
        t == d ? b + c : c * (1 - MathF.Pow(2, -10 * t / d)) + b;

    public static float ExpoIn(float t, float b, float c, float d) =>
        t == 0 ? b : c * MathF.Pow(2, 10 * (t / d - 1)) + b;

    public static float ExpoInOut(float t, float b, float c, float d)
    {
        if (t == 0) return b;
        if (t == d) return b + c;
        var y = t / (d / 2);
        return y < 1 ? c / 2 * MathF.Pow(2, 10 * (y - 1)) + b : c / 2 * (2 - MathF.Pow(2, -10 * (y - 1))) + b;
    }

    public static float ExpoOutIn(float t, float b, float c, float d) => OutIn(ExpoOut, ExpoIn, t, b, c, d);

    public static float CubicOut(float t, float b, float c, float d)
    {
        var x = t / d - 1;
        return c * (x * x * x + 1) + b;
    }

    public static float CubicIn(float t, float b, float c, float d)
    {
        var x = t / d;
        return c * x * x * x + b;
    }

    public static float CubicInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        if (y < 1) return c / 2 * y * y * y + b;
        y -= 2;
        return c / 2 * (y * y * y + 2) + b;
    }

    public static float CubicOutIn(float t, float b, float c, float d) => OutIn(CubicOut, CubicIn, t, b, c, d);

    public static float QuartOut(float t, float b, float c, float d)
    {
        var x = t / d - 1;
        return -c * (x * x * x * x - 1) + b;
    }

    public static float QuartIn(float t, float b, float c, float d)
    {
        var x = t / d;
        return c * x * x * x * x + b;
    }

    public static float QuartInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        if (y < 1) return c / 2 * y * y * y * y + b;
        y -= 2;
        return -c / 2 * (y * y * y * y - 2) + b;
    }

    public static float QuartOutIn(float t, float b, float c, float d) => OutIn(QuartOut, QuartIn, t, b, c, d);

    public static float QuintOut(float t, float b, float c, float d)
    {
        var x = t / d - 1;
        return c * (x * x * x * x * x + 1) + b;
    }

    public static float QuintIn(float t, float b, float c, float d)
    {
        var x = t / d;
        return c * x * x * x * x * x + b;
    }

    public static float QuintInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        if (y < 1) return c / 2 * y * y * y * y * y + b;
        y -= 2;
        return c / 2 * (y * y * y * y * y + 2) + b;
    }

    public static float QuintOutIn(float t, float b, float c, float d) => OutIn(QuintOut, QuintIn, t, b, c, d);

    public static float CircOut(float t, float b, float c, float d)
    {
        var x = t / d - 1;
        return c * MathF.Sqrt(1 - x * x) + b;
    }

    public static float CircIn(float t, float b, float c, float d)
    {
        var x = t / d;
        return -c * (MathF.Sqrt(1 - x * x) - 1) + b;
    }

    public static float CircInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        if (y < 1) return -c / 2 * (MathF.Sqrt(1 - y * y) - 1) + b;
        y -= 2;
        return c / 2 * (MathF.Sqrt(1 - y * y) + 1) + b;
    }

    public static float CircOutIn(float t, float b, float c, float d) => OutIn(CircOut, CircIn, t, b, c, d);

    public static float SineOut(float t, float b, float c, float d) => c * MathF.Sin(t / d * HalfPi) + b;

    public static float SineIn(float t, float b, float c, float d) => -c * MathF.Cos(t / d * HalfPi) + c + b;

    public static float SineInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        return y < 1 ? c / 2 * MathF.Sin(Pi * y / 2) + b : -c / 2 * (MathF.Cos(Pi * (y - 1) / 2) - 2) + b;
    }

    public static float SineOutIn(float t, float b, float c, float d) => OutIn(SineOut, SineIn, t, b, c, d);

    public static float ElasticOut(float t, float b, float c, float d)
    {
        var x = t / d;
        return x == 1 ? b + c : c * MathF.Pow(2, -10 * x) * Swing(x, d, d * Period) + c + b;
    }

    public static float ElasticIn(float t, float b, float c, float d)
    {
        var x = t / d;
        return x == 1 ? b + c : -c * MathF.Pow(2, 10 * (x - 1)) * Swing(x - 1, d, d * Period) + b;
    }

    public static float ElasticInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        if (y == 2) return b + c;
        var swing = Swing(y - 1, d, d * PeriodBothWays);
        return y < 1
            ? -c / 2 * MathF.Pow(2, 10 * (y - 1)) * swing + b
            : c / 2 * MathF.Pow(2, -10 * (y - 1)) * swing + c + b;
    }

    public static float ElasticOutIn(float t, float b, float c, float d) => OutIn(ElasticOut, ElasticIn, t, b, c, d);

    public static float BounceOut(float t, float b, float c, float d)
    {
        var x = t / d;
        if (x < 1 / 2.75) return c * (7.5625f * x * x) + b;
        if (x < 0.72727275f) return c * (Square(x - 0.54545456f) + 0.75f) + b;
        if (x < 0.9090909f) return c * (Square(x - 0.8181818f) + 0.9375f) + b;
        return c * (Square(x - 0.95454544f) + 0.984375f) + b;

        static float Square(float x) => 7.5625f * x * x;
    }

    public static float BounceIn(float t, float b, float c, float d) => c - BounceOut(d - t, 0, c, d) + b;

    public static float BounceInOut(float t, float b, float c, float d) => t < d / 2
        ? BounceIn(t * 2, 0, c, d) * 0.5f + b
        : BounceOut(t * 2 - d, 0, c, d) * 0.5f + c * 0.5f + b;

    public static float BounceOutIn(float t, float b, float c, float d) => OutIn(BounceOut, BounceIn, t, b, c, d);

    public static float BackOut(float t, float b, float c, float d)
    {
        var x = t / d - 1;
        return c * (x * x * ((Overshoot + 1) * x + Overshoot) + 1) + b;
    }

    public static float BackIn(float t, float b, float c, float d)
    {
        var x = t / d;
        return c * x * x * ((Overshoot + 1) * x - Overshoot) + b;
    }

    public static float BackInOut(float t, float b, float c, float d)
    {
        var y = t / (d / 2);
        if (y < 1) return c / 2 * (y * y * ((OvershootBothWays + 1) * y - OvershootBothWays)) + b;
        y -= 2;
        return c / 2 * (y * y * ((OvershootBothWays + 1) * y + OvershootBothWays) + 2) + b;
    }

    public static float BackOutIn(float t, float b, float c, float d) => OutIn(BackOut, BackIn, t, b, c, d);

    private static float Swing(float x, float d, float period) => MathF.Sin((x * d - period / 4) * TwoPi / period);

    private static float OutIn(EasingFunction first, EasingFunction second, float t, float b, float c, float d) => t < d / 2
        ? first(t * 2, b, c / 2, d)
        : second(t * 2 - d, b + c / 2, c / 2, d);
}
