using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A part of a puppet's drawing: either a joint that carries other parts, or a picture.</summary>
internal sealed class PuppetPart(string name, int index, Vector2? pin)
{
    /// <summary>Empty space around each picture, so that its edge stays smooth when it turns.</summary>
    private const float Margin = 2;

    /// <summary>
    /// Parts that cover fewer pixels count as small. In pixels of the usual size, eyes would lose their light and their dark.
    /// </summary>
    private const float Small = 3000;

    private RasterCache? pixels;
    private float area;

    public string Name => name;

    /// <summary>Its place among all parts, from back to front.</summary>
    public int Index => index;

    /// <summary>The point about which it turns. Without one it only moves with the part around it.</summary>
    public Vector2? Pin => pin;

    public bool StartsHidden { get; init; }

    /// <summary>Whether it is one of the faces, of which one is seen.</summary>
    public bool IsMood { get; init; }

    public List<PuppetPart> Children { get; } = [];

    /// <summary>What it is painted with, from back to front.</summary>
    public IReadOnlyList<Picture> Pictures { get; init; } = [];

    /// <summary>From its place at rest to where a pose has it.</summary>
    public Matrix3x2 Place(in PartPose pose)
    {
        if (pin is not { } point) return Matrix3x2.Identity;
        var (sine, cosine) = MathF.SinCos(pose.Turn * MathF.PI / 180);
        var (a, b, c, d) = (cosine * pose.Width, sine * pose.Width, -sine * pose.Height, cosine * pose.Height);
        return new Matrix3x2(a, b, c, d, point.X + pose.X - a * point.X - c * point.Y, point.Y + pose.Y - b * point.X - d * point.Y);
    }

    /// <summary>
    /// Its pixels for a size. Small parts that aren't at rest get finer ones, so that faces stay clear while a piece breathes.
    /// </summary>
    public Raster At(float scale, bool isAtRest, PictureRenderer pictureRenderer)
    {
        pixels ??= Paint();
        return pixels.For(new Vector2(isAtRest || area * scale * scale > Small ? scale : 2 * scale), pictureRenderer);
    }

    /// <summary>Frees the pixels that were not drawn since that frame.</summary>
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
