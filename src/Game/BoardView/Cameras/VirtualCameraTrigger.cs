using System.Numerics;

namespace Pawnhollow;

/// <summary>A condition for activating the <see cref="VirtualCamera"/> on the same object.</summary>
public abstract class VirtualCameraTrigger : Component
{
    /// <summary>Returns whether the condition is met.</summary>
    /// <param name="target">Position of the player's piece; null if there is none.</param>
    public abstract bool IsFulfilled(Vector2? target);
}
