using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A part of a puppet as it was drawn.</summary>
/// <param name="Look">Its pixels, or what it holds.</param>
/// <param name="Place">From its drawing to the canvas.</param>
/// <param name="Bounds">What it covers of its drawing.</param>
/// <param name="Opacity">From 0 to 1.</param>
internal readonly record struct DrawnPuppetPart(object Look, Matrix3x2 Place, SKRect Bounds, float Opacity)
{
    /// <summary>The longer of its sides, in pixels.</summary>
    public float Size => Math.Max(Bounds.Width * new Vector2(Place.M11, Place.M12).Length(), Bounds.Height * new Vector2(Place.M21, Place.M22).Length());

    /// <summary>How many pixels the corner has gone that has gone farthest.</summary>
    public float WaySince(in DrawnPuppetPart before)
    {
        var change = Place - before.Place;
        return MathF.Sqrt(Math.Max(
            Math.Max(Way(Bounds.Left, Bounds.Top), Way(Bounds.Right, Bounds.Top)),
            Math.Max(Way(Bounds.Left, Bounds.Bottom), Way(Bounds.Right, Bounds.Bottom))));

        float Way(float x, float y) => Vector2.Transform(new Vector2(x, y), change).LengthSquared();
    }
}
