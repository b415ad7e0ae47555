using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

internal sealed class PolygonArea : Area
{
    private readonly IReadOnlyList<Vector2> corners;

    public PolygonArea(IReadOnlyList<Vector2> corners)
    {
        if (corners.Count < 3) throw new ArgumentException($"A polygon has three corners or more, not {corners.Count}.", nameof(corners));
        this.corners = corners;
        Bounds = new SKRect(corners.Min(corner => corner.X), corners.Min(corner => corner.Y),
            corners.Max(corner => corner.X), corners.Max(corner => corner.Y));
    }

    public override SKRect Bounds { get; }

    public override bool Contains(Vector2 point)
    {
        var inside = false;
        for (var i = 0; i < corners.Count; i++)
        {
            var from = corners[i];
            var to = corners[(i + 1) % corners.Count];
            if (IsOn(point, from, to)) return true;
            // Even-odd rule: a ray to the right from an inner point crosses the outline an odd number of times.
            if (from.Y > point.Y == to.Y > point.Y) continue;
            if (point.X < from.X + (point.Y - from.Y) / (to.Y - from.Y) * (to.X - from.X)) inside = !inside;
        }
        return inside;
    }

    private static bool IsOn(Vector2 point, Vector2 from, Vector2 to)
    {
        var line = to - from;
        var way = point - from;
        var along = Vector2.Dot(way, line);
        return line.X * way.Y == line.Y * way.X && along >= 0 && along <= line.LengthSquared();
    }
}
