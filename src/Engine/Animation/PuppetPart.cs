using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A part of a puppet: either a joint with child parts, or a picture.</summary>
internal sealed class PuppetPart(string name, int index, Vector2? pin)
{
    /// <summary>Empty border around each picture, so that its edges stay smooth when it is rotated.</summary>
    private const float Margin = 2;

    /// <summary>
    /// Parts below this area in pixels are drawn at double resolution while they move. At normal resolution, eyes would lose their
    /// highlights and contrast.
    /// </summary>
    private const float Small = 3000;

    private RasterCache? pixels;
    private float area;

    public string Name => name;

    /// <summary>Index in the drawing order, from back to front.</summary>
    public int Index => index;

    /// <summary>Centre of rotation. A part without a pin only moves with its parent.</summary>
    public Vector2? Pin => pin;

    public bool StartsHidden { get; init; }

    /// <summary>Whether the part is a facial expression. Only one of these is visible.</summary>
    public bool IsMood { get; init; }

    public List<PuppetPart> Children { get; } = [];

    /// <summary>The pictures of the part with its outfit, from back to front.</summary>
    public IReadOnlyList<Picture> Pictures { get; init; } = [];

    /// <summary>Returns the transform from the rest position to a pose.</summary>
    public Matrix3x2 GetTransform(in PartPose pose)
    {
        if (pin is not { } point) return Matrix3x2.Identity;
        var (sine, cosine) = MathF.SinCos(pose.Turn * MathF.PI / 180);
        var (a, b, c, d) = (cosine * pose.Width, sine * pose.Width, -sine * pose.Height, cosine * pose.Height);
        return new Matrix3x2(a, b, c, d, point.X + pose.X - a * point.X - c * point.Y, point.Y + pose.Y - b * point.X - d * point.Y);
    }

    /// <summary>
    /// Returns the cached pixels for a scale. Small moving parts get double resolution, so that faces stay sharp while a puppet breathes.
    /// </summary>
    public Raster At(float scale, bool isAtRest, PictureRenderer pictureRenderer)
    {
        pixels ??= Paint();
        return pixels.For(new Vector2(isAtRest || area * scale * scale > Small ? scale : 2 * scale), pictureRenderer);
    }

    /// <summary>Frees cached pixels that were not drawn since <paramref name="frame"/>.</summary>
    public void Sweep(long frame) => pixels?.Sweep(frame);

    private RasterCache Paint()
    {
        var bounds = Pictures[0].Bounds;
        foreach (var picture in Pictures.Skip(1)) bounds.Union(picture.Bounds);
        bounds.Inflate(Margin, Margin);
        area = bounds.Width * bounds.Height;
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(bounds);
        foreach (var picture in Pictures) canvas.DrawPicture(picture.Shapes);
        return new RasterCache(new Lazy<SKPicture>(recorder.EndRecording()), bounds);
    }
}
