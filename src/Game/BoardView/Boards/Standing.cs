using System.Numerics;

namespace Pawnhollow;

/// <summary>Where things stand on their squares.</summary>
public static class Standing
{
    /// <summary>From the middle of a square to the point on which feet stand: 62 pixels below its upper edge.</summary>
    public static readonly Vector2 Feet = new(0, (36 - 62) / Units.PixelsPerUnit);

    /// <summary>The body of something that stands on a square.</summary>
    public static Thing Body(params Component[] components) => new("Body", components) { Position = Feet };
}
