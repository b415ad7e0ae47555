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

    public void Dispose() => image.Dispose();
}
