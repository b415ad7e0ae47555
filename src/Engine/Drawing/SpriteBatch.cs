using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Draws small overlapping pictures, such as the parts of a puppet, with one GPU call, as long as they are on the same page of the atlas.
/// </summary>
internal sealed class SpriteBatch : IDisposable
{
    private const int MaxSprites = 64;

    /// <summary>
    /// Skia draws only whole arrays, so there is one set of arrays for each multiple of this size. Unused places at the end have no size
    /// and are invisible.
    /// </summary>
    private const int SizeStep = 8;

    private readonly Quads?[] quads = new Quads?[MaxSprites / SizeStep];
    private readonly SKPoint[] corners = new SKPoint[4 * MaxSprites];
    private readonly SKPoint[] texels = new SKPoint[4 * MaxSprites];
    private readonly SKPaint paint = new();
    private AtlasPage? page;
    private int count;

    /// <param name="canvas">The canvas to draw on.</param>
    /// <param name="pixels">The picture.</param>
    /// <param name="region">Where its pixels are in the atlas.</param>
    /// <param name="toCanvas">Transforms its pixels to those of the canvas.</param>
    public void Add(SKCanvas canvas, Raster pixels, AtlasRegion region, in Matrix3x2 toCanvas)
    {
        if (region.Page != page || count == MaxSprites) Draw(canvas);
        page = region.Page;
        var from = region.Bounds;
        var (left, top, right, bottom) = (pixels.Left, pixels.Top, pixels.Left + pixels.Width, pixels.Top + pixels.Height);
        var i = 4 * count++;
        Set(i, left, top, from.Left, from.Top, toCanvas);
        Set(i + 1, right, top, from.Right, from.Top, toCanvas);
        Set(i + 2, right, bottom, from.Right, from.Bottom, toCanvas);
        Set(i + 3, left, bottom, from.Left, from.Bottom, toCanvas);
    }

    /// <summary>Draws the batch. Must be called before anything else is drawn.</summary>
    public void Draw(SKCanvas canvas)
    {
        if (count == 0) return;
        var steps = (count + SizeStep - 1) / SizeStep;
        var arrays = quads[steps - 1] ??= new Quads(steps * SizeStep);
        Array.Clear(corners, 4 * count, arrays.Corners.Length - 4 * count);
        Array.Copy(corners, arrays.Corners, arrays.Corners.Length);
        Array.Copy(texels, arrays.Texels, arrays.Texels.Length);
        using var triangles = SKVertices.CreateCopy(SKVertexMode.Triangles, arrays.Corners, arrays.Texels, null, arrays.Triangles);
        paint.Shader = page!.Shader;
        canvas.ResetMatrix();
        canvas.DrawVertices(triangles, SKBlendMode.Dst, paint);
        count = 0;
    }

    public void Dispose() => paint.Dispose();

    private void Set(int i, float x, float y, float texelX, float texelY, in Matrix3x2 toCanvas)
    {
        var corner = Vector2.Transform(new Vector2(x, y), toCanvas);
        corners[i] = new SKPoint(corner.X, corner.Y);
        texels[i] = new SKPoint(texelX, texelY);
    }

    private sealed class Quads(int count)
    {
        public SKPoint[] Corners { get; } = new SKPoint[4 * count];

        public SKPoint[] Texels { get; } = new SKPoint[4 * count];

        public ushort[] Triangles { get; } =
            [.. Enumerable.Range(0, count).SelectMany(static i => new[] { 0, 1, 2, 0, 2, 3 }.Select(corner => (ushort)(4 * i + corner)))];
    }
}
