using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A cut-out character or object: the named groups of an SVG are its parts and turn around their pins. An <see cref="Animator"/> on the
/// same object or above animates it. Its feet are at the object's position.
/// </summary>
public sealed class Puppet : Visual
{
    /// <summary>
    /// On a GPU, puppets with at least this opacity are drawn opaque. The difference is invisible, and a layer for fading would interrupt
    /// the GPU in the middle of the frame.
    /// </summary>
    private const float AlmostOpaque = 0.93f;

    private readonly PuppetRenderer renderer;
    private PuppetBitmapCache? cache;
    private PuppetAppearance appearance;
    private PuppetRig? puppetRig;

    /// <param name="drawing">Path of the drawing below assets/art, such as "pieces/king".</param>
    public Puppet(string drawing)
    {
        appearance = new PuppetAppearance(drawing);
        renderer = new PuppetRenderer(this);
    }

    /// <summary>
    /// Returns the scale for an object on a <see cref="Canvas"/>, so that its character is <paramref name="size"/> times as large as in the
    /// drawing file.
    /// </summary>
    public static Vector2 ScaleOnScreen(float size) => new(size / PuppetRig.CharacterSize * Units.PixelsPerUnit);

    public string Drawing
    {
        get => appearance.Drawing;
        set => SetAppearance(appearance with { Drawing = value });
    }

    /// <summary>Colour variant of a side, such as "night"; null for the colours of the drawing.</summary>
    public string? Colours
    {
        get => appearance.Colours;
        set => SetAppearance(appearance with { Colours = value });
    }

    /// <summary>Name of the outfit, such as "pirate"; null for none.</summary>
    public string? Outfit
    {
        get => appearance.Outfit;
        set => SetAppearance(appearance with { Outfit = value });
    }

    /// <summary>Facial expression while no clip sets one; see <see cref="Moods"/>.</summary>
    public string Mood { get; set; } = Moods.Calm;

    /// <summary>
    /// Faces left (true), right (false) or as drawn (null). The shadow is not mirrored, because the sun stays where it is.
    /// </summary>
    public bool? LooksLeft { get; set; }

    /// <summary>Draws only these top-level parts, so that another object can be drawn between them and the others. Null for all.</summary>
    public IReadOnlyList<string>? Only { get; set; }

    /// <summary>Top-level parts that are not drawn, such as a shadow that another puppet draws on the ground.</summary>
    public IReadOnlyList<string> Without { get; set; } = [];

    public override SKRect Bounds
    {
        get
        {
            var reach = PuppetRig.Reach;
            reach.Offset(-PuppetRig.Feet.X, -PuppetRig.Feet.Y);
            return new SKRect(reach.Left * PuppetRig.Size, reach.Top * PuppetRig.Size, reach.Right * PuppetRig.Size, reach.Bottom * PuppetRig.Size);
        }
    }

    internal PuppetAppearance Appearance => appearance;

    internal Pose Pose { get; } = new();

    internal PuppetRig PuppetRig
    {
        get
        {
            if (puppetRig is not null) return puppetRig;
            puppetRig = Game.PuppetRigs.Get(appearance);
            Pose.Begin(puppetRig);
            return puppetRig;
        }
    }

    private bool IsMirrored => LooksLeft is { } left && left != Game.PuppetRigs.LooksLeft(appearance);

    /// <summary>Shows or hides a part, including parts that are hidden in the drawing, such as "lamp-off".</summary>
    public void Show(string part, bool show = true) => renderer.Show(part, show);

    /// <summary>Returns the current world position of a part's pin.</summary>
    public Vector2 GetPinPosition(string part)
    {
        var shape = PuppetRig;
        foreach (var root in shape.Roots)
        {
            if (Find(root, part, RootTransform(shape)) is { } place) return GameObject.ToWorld(new Vector2(place.X, -place.Y) / Units.PixelsPerUnit);
        }
        var known = string.Join(", ", shape.Parts.Select(one => one.Name));
        throw new ArgumentException($"The puppet {appearance.Drawing} has no part \"{part}\". It has: {known}.", nameof(part));
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        var place = RootTransform(PuppetRig) * ToNumerics(canvas.TotalMatrix);
        var hasGpu = canvas.GetGpu() is not null;
        using var layerPaint = hasGpu && Tint == SKColors.White && Opacity >= AlmostOpaque ? null : CreateLayerPaint();
        if (!hasGpu && !Game.Display.Pictures.PictureRenderer.IsExact && PuppetBitmapCache.IsFaster(canvas, place.Around(PuppetRig.Reach)))
        {
            cache ??= new PuppetBitmapCache(renderer, Game.PuppetRigs.NextNumber());
            if (cache.Draw(canvas, PuppetRig, place, Game.Clock.Frame, layerPaint)) Game.Display.IncrementalRenderer.PrepareNext(cache);
            return;
        }
        // Record the position too: it shows how far the puppet moves better than its limbs do.
        canvas.TryRecord(SKRect.Create(1, 1), look: 0);
        if (layerPaint is not null)
        {
            if (canvas is DisplayList displayList) displayList.StateHash = HashCode.Combine(displayList.StateHash, Opacity, Tint);
            canvas.SaveLayer(Bounds, layerPaint);
        }
        renderer.Draw(canvas, PuppetRig, place);
        if (layerPaint is not null) canvas.Restore();
    }

    protected override void OnDestroyed() => cache?.Dispose();

    /// <summary>
    /// Returns the paint for tint and opacity, or null. It applies to the whole puppet, because overlapping parts would show through each
    /// other.
    /// </summary>
    private SKPaint? CreateLayerPaint()
    {
        if (Tint == SKColors.White && Opacity >= 1) return null;
        return new SKPaint
        {
            Color = SKColors.White.WithAlpha((byte)(Math.Clamp(Opacity, 0, 1) * Tint.Alpha + 0.5f)),
            ColorFilter = Game.Display.Pictures.PictureRenderer.TintOf(Tint),
        };
    }

    private static Matrix3x2 ToNumerics(in SKMatrix matrix) =>
        new(matrix.ScaleX, matrix.SkewY, matrix.SkewX, matrix.ScaleY, matrix.TransX, matrix.TransY);

    /// <summary>Returns the transform from the drawing to the object.</summary>
    private Matrix3x2 RootTransform(PuppetRig shape)
    {
        var side = IsMirrored ? -shape.Size : shape.Size;
        return new Matrix3x2(side, 0, 0, shape.Size, -shape.Feet.X * side, -shape.Feet.Y * shape.Size);
    }

    private Vector2? Find(PuppetPart part, string name, in Matrix3x2 above)
    {
        var matrix = part.GetTransform(Pose[part.Index]) * above;
        if (part.Name == name) return Vector2.Transform(part.Pin ?? default, matrix);
        foreach (var child in part.Children)
        {
            if (Find(child, name, matrix) is { } found) return found;
        }
        return null;
    }

    private void SetAppearance(PuppetAppearance next)
    {
        appearance = next;
        puppetRig = null;
    }
}
