using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Lets a value follow a moving target: fast at first, then slower, without jerks or overshooting.</summary>
public static class Smoothing
{
    /// <summary>Returns the next position. The path does not depend on the frame rate.</summary>
    /// <param name="from">Current position.</param>
    /// <param name="to">Position of the target.</param>
    /// <param name="velocity">Current velocity. Keep the variable from frame to frame.</param>
    /// <param name="time">
    /// How far the position stays behind a steadily moving target, in seconds. A target at rest is reached after about three times as long.
    /// </param>
    /// <param name="seconds">Duration of this step.</param>
    public static Vector2 Follow(Vector2 from, Vector2 to, ref Vector2 velocity, float time, float seconds)
    {
        if (time <= 0)
        {
            velocity = Vector2.Zero;
            return to;
        }
        // A critically damped spring: it reaches the target as fast as possible without oscillating.
        var stiffness = 2 / time;
        var decay = MathF.Exp(-stiffness * seconds);
        var offset = from - to;
        var impulse = velocity + stiffness * offset;
        velocity = (velocity - stiffness * impulse * seconds) * decay;
        return to + (offset + impulse * seconds) * decay;
    }

    /// <inheritdoc cref="Follow(Vector2, Vector2, ref Vector2, float, float)"/>
    public static float Follow(float from, float to, ref float velocity, float time, float seconds)
    {
        var velocity2 = new Vector2(velocity, 0);
        var next = Follow(new Vector2(from, 0), new Vector2(to, 0), ref velocity2, time, seconds);
        velocity = velocity2.X;
        return next.X;
    }
}
