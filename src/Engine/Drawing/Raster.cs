using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A picture turned into pixels for one size; its upper left corner lies at <see cref="Left"/>, <see cref="Top"/> from the origin.</summary>
internal sealed class Raster(SKImage image, float scale, int left, int top) : IDisposable
{
    public SKImage Image => image;

    /// <summary>Pixels to a unit of the drawing.</summary>
    public float Scale => scale;

    public int Left => left;

    public int Top => top;

    /// <summary>The frame in which it was last drawn.</summary>
    public long Used { get; set; }

    public bool Fits(float wanted) => MathF.Abs(wanted - scale) <= wanted * 0.0005f;

    public void Dispose() => image.Dispose();
}
