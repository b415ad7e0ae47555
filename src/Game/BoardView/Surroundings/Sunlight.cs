using SkiaSharp;

namespace Pawnhollow;

/// <summary>Light over the world: warm around the sun, darker towards the edges of the window.</summary>
internal sealed class Sunlight : Visual
{
    private const int Columns = 32;
    private const int Rows = 18;

    /// <summary>Number of strips in which the image is painted. The loading cover is redrawn after each, so that it does not stand still.</summary>
    private const int Strips = 4;

    private static readonly SKColorF Warm = new(1, 0.953f, 0.753f);
    private static readonly SKColorF Dusk = new(0.541f, 0.29f, 0.353f);

    private SKVertices? mesh;
    private SKImage? image;

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        if (canvas.TryRecord(window, look: 0)) return;
        // With a GPU draw the gradient mesh. Without one, a cached image is faster.
        if (canvas.Context is not null)
        {
            canvas.Translate(window.Left, window.Top);
            DrawMesh(canvas, new SKSize(window.Width, window.Height));
            return;
        }
        var size = Game.Display.Size;
        if (image?.Width != size.Width || image.Height != size.Height)
        {
            image?.Dispose();
            image = Paint(size);
        }
        SKRect pixels = canvas.DeviceClipBounds;
        canvas.ResetMatrix();
        canvas.DrawImage(image, pixels, SKSamplingOptions.Default);
    }

    protected override void OnDestroyed()
    {
        mesh?.Dispose();
        image?.Dispose();
    }

    private SKImage Paint(SKSizeI size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        for (var i = 0; i < Strips; i++)
        {
            surface.Canvas.Save();
            surface.Canvas.ClipRect(new SKRect(0, size.Height * i / Strips, size.Width, size.Height * (i + 1) / Strips));
            DrawMesh(surface.Canvas, size);
            surface.Canvas.Restore();
            Game.Display.RefreshCover();
        }
        return surface.Snapshot();
    }

    private void DrawMesh(SKCanvas canvas, SKSize size)
    {
        mesh ??= MakeMesh();
        canvas.Scale(size.Width / Columns, size.Height / Rows);
        using var paint = new SKPaint { IsDither = true };
        canvas.DrawVertices(mesh, SKBlendMode.Dst, paint);
    }

    private static SKVertices MakeMesh()
    {
        var points = new SKPoint[(Columns + 1) * (Rows + 1)];
        var triangles = new List<ushort>();
        for (var i = 0; i < points.Length; i++)
        {
            points[i] = new SKPoint(i % (Columns + 1), i / (Columns + 1));
            if (points[i].X == Columns || points[i].Y == Rows) continue;
            var below = i + Columns + 1;
            foreach (var corner in (ReadOnlySpan<int>)[i, i + 1, below + 1, i, below + 1, below]) triangles.Add((ushort)corner);
        }
        return SKVertices.CreateCopy(SKVertexMode.Triangles, points, null, Array.ConvertAll(points, LightAt), [.. triangles]);
    }

    /// <summary>Returns the light at a point: the glow of the sun, covered by the dusk of the edges.</summary>
    private static SKColor LightAt(SKPoint point)
    {
        var place = new SKPoint(point.X / Columns * Units.ReferenceSize.X, point.Y / Rows * Units.ReferenceSize.Y);
        var warm = 0.24f * Math.Clamp(1 - SKPoint.Distance(place, new(300, 0)) / 760, 0, 1);
        var dusk = 0.16f * Math.Clamp((SKPoint.Distance(place, new(560, 300)) / 880 - 0.6f) / 0.4f, 0, 1);
        warm *= 1 - dusk;
        var both = warm + dusk;
        var share = both > 0 ? dusk / both : 0;
        return (SKColor)new SKColorF(
            float.Lerp(Warm.Red, Dusk.Red, share), float.Lerp(Warm.Green, Dusk.Green, share), float.Lerp(Warm.Blue, Dusk.Blue, share),
            both);
    }
}
