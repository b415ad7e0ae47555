using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Small movements of an element on its place, in real time, so that they also play in a paused game.</summary>
public static class Motions
{
    /// <summary>Up and down again.</summary>
    public static Routine Hop(this Element element, float height = 10, double seconds = 0.2) => element.Run(() => Play(element, seconds,
        t => element.Shift = new Vector2(0, height * MathF.Sin(t * MathF.PI))));

    /// <summary>To the left and right, as one shakes one's head.</summary>
    public static Routine Shake(this Element element, float width = 4, double seconds = 0.3) => element.Run(() => Play(element, seconds,
        t => element.Shift = new Vector2(-width * MathF.Sin(t * 4 * MathF.PI), 0)));

    private static async Task Play(Element element, double seconds, Action<float> step)
    {
        try
        {
            await RealTween(seconds, Ease.Linear, step);
        }
        finally
        {
            element.Shift = Vector2.Zero;
        }
    }
}
