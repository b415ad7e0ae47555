using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A picture turned into pixels for one size; its upper left corner lies at <see cref="Left"/>, <see cref="Top"/> from the origin.</summary>
internal sealed class Raster(SKImage image, Vector2 scale, int left, int top) : IDisposable
{
    public SKImage Image => image;

    /// <summary>Pixels to a unit of the drawing, to the right and downwards.</summary>
    public Vector2 Scale => scale;

    public int Left => left;

    public int Top => top;

    /// <summary>The frame in which it was last drawn.</summary>
    public long Used { get; set; }

    public bool Fits(Vector2 wanted)
    {
        var difference = Vector2.Abs(wanted - scale);
        return difference.X <= wanted.X * 0.0005f && difference.Y <= wanted.Y * 0.0005f;
    }

    /// <summary>Whether it will do for a while: hardly too small and not much too large.</summary>
    public bool IsNear(Vector2 wanted) =>
        scale.X >= wanted.X * 0.9f && scale.Y >= wanted.Y * 0.9f && scale.X <= wanted.X * 3 && scale.Y <= wanted.Y * 3;

    public void Dispose() => image.Dispose();
}
