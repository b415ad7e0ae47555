using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Small pictures that lie over each other, such as the parts of a puppet. As long as they come from one page of the atlas, the card gets them
/// in one go.
/// </summary>
internal sealed class SpriteBatch : IDisposable
{
    private const int Most = 64;

    /// <summary>
    /// There are arrays for so many more each, since only whole ones can be drawn. What is too much of one has no size, and is not seen.
    /// </summary>
    private const int Step = 8;

    private readonly Quads?[] quads = new Quads?[Most / Step];
    private readonly SKPoint[] corners = new SKPoint[4 * Most];
    private readonly SKPoint[] texels = new SKPoint[4 * Most];
    private readonly SKPaint paint = new();
    private AtlasPage? page;
    private int count;

    /// <param name="canvas">Where it is seen.</param>
    /// <param name="pixels">The picture.</param>
    /// <param name="region">Where its pixels are.</param>
    /// <param name="toCanvas">From its pixels to those of the canvas.</param>
    public void Add(SKCanvas canvas, Raster pixels, AtlasRegion region, in Matrix3x2 toCanvas)
    {
        if (region.Page != page || count == Most) Draw(canvas);
        page = region.Page;
        var from = region.Where;
        var (left, top, right, bottom) = (pixels.Left, pixels.Top, pixels.Left + pixels.Width, pixels.Top + pixels.Height);
        var i = 4 * count++;
        Set(i, left, top, from.Left, from.Top, toCanvas);
        Set(i + 1, right, top, from.Right, from.Top, toCanvas);
        Set(i + 2, right, bottom, from.Right, from.Bottom, toCanvas);
        Set(i + 3, left, bottom, from.Left, from.Bottom, toCanvas);
    }

    /// <summary>To be called before anything else is drawn.</summary>
    public void Draw(SKCanvas canvas)
    {
        if (count == 0) return;
        var steps = (count + Step - 1) / Step;
        var these = quads[steps - 1] ??= new Quads(steps * Step);
        Array.Clear(corners, 4 * count, these.Corners.Length - 4 * count);
        Array.Copy(corners, these.Corners, these.Corners.Length);
        Array.Copy(texels, these.Texels, these.Texels.Length);
        using var triangles = SKVertices.CreateCopy(SKVertexMode.Triangles, these.Corners, these.Texels, null, these.Triangles);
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
