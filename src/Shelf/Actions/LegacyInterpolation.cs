using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// Interpolates by the older names of the easing curves, such as "QuadEaseOut" for <see cref="Ease.QuadOut"/>, and by the change of a value
/// in place of its end.
/// </summary>
public static class LegacyInterpolation
{
    /// <summary>Throws if no curve has this name.</summary>
    public static Ease EaseOf(string equation) => Enum.Parse<Ease>(equation.Replace("Ease", ""));

    public static float Interpolate(string equation, float elapsed, float start, float change, float duration) =>
        Interpolation.Interpolate(start, start + change, elapsed, duration, EaseOf(equation));

    /// <summary>The result stays between start and end, even if the curve overshoots.</summary>
    public static Vector3 Interpolate(string equation, float elapsed, Vector3 start, Vector3 change, float duration) =>
        Interpolation.Interpolate(start, start + change, elapsed, duration, EaseOf(equation));
}
