using System.Numerics;

namespace Pawnhollow;

/// <summary>Tells a <see cref="VirtualCamera"/> on the same object whether it may be on.</summary>
public abstract class VirtualCameraTrigger : Component
{
    /// <summary>Whether its condition holds now.</summary>
    /// <param name="target">Where the child's piece is; null when there is none.</param>
    public abstract bool IsFulfilled(Vector2? target);
}
