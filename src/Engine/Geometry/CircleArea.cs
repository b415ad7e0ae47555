using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

internal sealed class CircleArea(float radius, Vector2 centre) : Area
{
    public override SKRect Bounds => new(centre.X - radius, centre.Y - radius, centre.X + radius, centre.Y + radius);

    public override bool Contains(Vector2 point) => Vector2.DistanceSquared(point, centre) <= radius * radius;
}
