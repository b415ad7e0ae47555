using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Follows something that moves: quickly at first, then ever more gently, without a jerk and without running past it.</summary>
public static class Smoothing
{
    /// <summary>The next place on the way. The same way whatever the length of the frames.</summary>
    /// <param name="from">Where it is.</param>
    /// <param name="to">Where it wants to be.</param>
    /// <param name="velocity">How fast it is; keep it from frame to frame.</param>
    /// <param name="time">About how long it takes to get there, in seconds.</param>
    /// <param name="seconds">The length of this step.</param>
    public static Vector2 Follow(Vector2 from, Vector2 to, ref Vector2 velocity, float time, float seconds)
    {
        if (time <= 0)
        {
            velocity = Vector2.Zero;
            return to;
        }
        // A spring that is damped just enough not to swing.
        var stiffness = 2 / time;
        var fading = MathF.Exp(-stiffness * seconds);
        var gap = from - to;
        var push = velocity + stiffness * gap;
        velocity = (velocity - stiffness * push * seconds) * fading;
        return to + (gap + push * seconds) * fading;
    }

    /// <inheritdoc cref="Follow(Vector2, Vector2, ref Vector2, float, float)"/>
    public static float Follow(float from, float to, ref float velocity, float time, float seconds)
    {
        var both = new Vector2(velocity, 0);
        var next = Follow(new Vector2(from, 0), new Vector2(to, 0), ref both, time, seconds);
        velocity = both.X;
        return next.X;
    }
}
