using System.Numerics;

namespace Pawnhollow;

/// <summary>The world to which a scene belongs.</summary>
public class WorldContext
{
    /// <summary>Where a child starts whose own place was lost.</summary>
    public Vector2 StartPosition { get; init; }
}
