using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>All points within the radius of a line segment. If the segment is a point, this is a circle.</summary>
internal sealed class CapsuleArea(Vector2 start, Vector2 end, float radius) : Area
{
    public override SKRect Bounds => new(
        Math.Min(start.X, end.X) - radius, Math.Min(start.Y, end.Y) - radius,
        Math.Max(start.X, end.X) + radius, Math.Max(start.Y, end.Y) + radius);

    public override bool Contains(Vector2 point)
    {
        var line = end - start;
        var length = line.LengthSquared();
        var nearest = length == 0 ? start : start + line * Math.Clamp(Vector2.Dot(point - start, line) / length, 0, 1);
        return Vector2.DistanceSquared(point, nearest) <= radius * radius;
    }
}
