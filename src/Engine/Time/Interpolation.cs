using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Interpolates between two values along an easing curve.</summary>
public static class Interpolation
{
    private static readonly EasingFunction[] Curves =
    [
        .. Enum.GetNames<Ease>().Select(name => typeof(Easing).GetMethod(name)!.CreateDelegate<EasingFunction>()),
    ];

    public static EasingFunction GetEasingFromEnum(Ease easing) => (uint)easing < (uint)Curves.Length
        ? Curves[(int)easing]
        : throw new KeyNotFoundException($"There is no easing curve number {(int)easing}; expected 0 to {Curves.Length - 1}.");

    /// <summary>Interpolates without clamping: a curve that overshoots leaves the range between start and end.</summary>
    public static float Interpolate(float start, float end, float elapsed, float duration, EasingFunction? easing) =>
        (easing ?? Easing.Linear)(elapsed, start, end - start, duration);

    public static float Interpolate(float start, float end, float elapsed, float duration, Ease easing) =>
        Interpolate(start, end, elapsed, duration, GetEasingFromEnum(easing));

    /// <summary>Interpolates and clamps the result: a point stays between start and end, even if the curve overshoots.</summary>
    public static Vector3 Interpolate(Vector3 start, Vector3 end, float elapsed, float duration, EasingFunction? easing) =>
        start + (end - start) * Math.Clamp(Interpolate(0, 1, elapsed, duration, easing), 0, 1);

    public static Vector3 Interpolate(Vector3 start, Vector3 end, float elapsed, float duration, Ease easing) =>
        Interpolate(start, end, elapsed, duration, GetEasingFromEnum(easing));

    public static Vector2 Interpolate(Vector2 start, Vector2 end, float elapsed, float duration, Ease easing) =>
        start + (end - start) * Math.Clamp(Interpolate(0, 1, elapsed, duration, easing), 0, 1);
}
