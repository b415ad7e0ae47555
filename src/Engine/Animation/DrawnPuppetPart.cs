using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A part of a puppet as drawn in a frame, to measure its movement since then.</summary>
/// <param name="Source">The drawn pixels or picture, to detect another appearance.</param>
/// <param name="Transform">Transform from the part's drawing to the canvas.</param>
/// <param name="Bounds">Bounds in the part's drawing.</param>
/// <param name="Opacity">Opacity, 0 to 1.</param>
internal readonly record struct DrawnPuppetPart(object Source, Matrix3x2 Transform, SKRect Bounds, float Opacity)
{
    /// <summary>Length of the longer side, in pixels.</summary>
    public float Size =>
        Math.Max(Bounds.Width * new Vector2(Transform.M11, Transform.M12).Length(), Bounds.Height * new Vector2(Transform.M21, Transform.M22).Length());

    /// <summary>Returns the longest distance that a corner has moved, in pixels.</summary>
    public float DistanceFrom(in DrawnPuppetPart before)
    {
        var change = Transform - before.Transform;
        return MathF.Sqrt(Math.Max(
            Math.Max(SquaredDistance(Bounds.Left, Bounds.Top), SquaredDistance(Bounds.Right, Bounds.Top)),
            Math.Max(SquaredDistance(Bounds.Left, Bounds.Bottom), SquaredDistance(Bounds.Right, Bounds.Bottom))));

        float SquaredDistance(float x, float y) => Vector2.Transform(new Vector2(x, y), change).LengthSquared();
    }
}
