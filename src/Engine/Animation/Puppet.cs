using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A character or thing of paper parts that turn on pins, drawn from an SVG with named groups. An <see cref="Animator"/> on the
/// same object, or above it, moves it. It stands with its feet at the place of its object.
/// </summary>
public sealed class Puppet : Visual
{
    /// <summary>
    /// From this opacity on a puppet on a graphics card is drawn as if it were whole: nobody sees a difference, and to fade it the card
    /// would have to stop in the middle of the frame.
    /// </summary>
    private const float AlmostWhole = 0.93f;

    private readonly PuppetRenderer renderer;
    private PuppetBitmapCache? cache;
    private PuppetAppearance appearance;
    private PuppetRig? puppetRig;

    /// <param name="drawing">The drawing below assets/art, such as "pieces/king".</param>
    public Puppet(string drawing)
    {
        appearance = new PuppetAppearance(drawing);
        renderer = new PuppetRenderer(this);
    }

    /// <summary>The scale of an object of the interface on which one sees a character so large beside its drawing.</summary>
    public static Vector2 ScaleOnScreen(float size) => new(size / PuppetRig.CharacterSize * Units.PixelsPerUnit);

    public string Drawing
    {
        get => appearance.Drawing;
        set => Wear(appearance with { Drawing = value });
    }

    /// <summary>The colours of another side, such as "night"; null for those of the drawing.</summary>
    public string? Colours
    {
        get => appearance.Colours;
        set => Wear(appearance with { Colours = value });
    }

    /// <summary>What it wears, such as "pirate"; null for its own clothes.</summary>
    public string? Outfit
    {
        get => appearance.Outfit;
        set => Wear(appearance with { Outfit = value });
    }

    /// <summary>Its face while no clip asks for another: see <see cref="Moods"/>.</summary>
    public string Mood { get; set; } = Moods.Calm;

    /// <summary>Looks to the left, whichever way it was drawn. Its shadow stays where the sun throws it.</summary>
    public bool? LooksLeft { get; set; }

    /// <summary>Draws only these outermost parts, so that something else can stand between them and the others. Null for all.</summary>
    public IReadOnlyList<string>? Only { get; set; }

    /// <summary>Leaves these outermost parts out, such as a shadow that lies on the ground while the others stand on it.</summary>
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

    /// <summary>Shows or hides a part, also one that the drawing starts without, such as "bandage".</summary>
    public void Show(string part, bool show = true) => renderer.Show(part, show);

    /// <summary>Puts a picture at the pin of a part, in its place; null gives the part back.</summary>
    public void Hold(string part, Picture? picture) => renderer.Hold(part, picture);

    /// <summary>Where the pin of a part is now, in the world.</summary>
    public Vector2 PlaceOf(string part)
    {
        var shape = PuppetRig;
        foreach (var root in shape.Roots)
        {
            if (Find(root, part, Stand(shape)) is { } place) return GameObject.ToWorld(new Vector2(place.X, -place.Y) / Units.PixelsPerUnit);
        }
        var known = string.Join(", ", shape.Parts.Select(one => one.Name));
        throw new ArgumentException($"The puppet {appearance.Drawing} has no part \"{part}\". It has: {known}.", nameof(part));
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        var place = Stand(PuppetRig) * ToNumerics(canvas.TotalMatrix);
        var isOnCard = canvas.Card() is not null;
        using var veil = isOnCard && Tint == SKColors.White && Opacity >= AlmostWhole ? null : Veil();
        if (!isOnCard && !Game.Display.Pictures.PictureRenderer.IsExact && PuppetBitmapCache.IsWorthIt(canvas, place.Around(PuppetRig.Reach)))
        {
            cache ??= new PuppetBitmapCache(renderer, Game.PuppetRigs.NextNumber());
            if (cache.Draw(canvas, PuppetRig, place, Game.Clock.Frame, veil)) Game.Display.IncrementalRenderer.GoOn(cache);
            return;
        }
        // Where it stands, which tells more of its way than its limbs do.
        canvas.TryRecord(SKRect.Create(1, 1), look: 0);
        if (veil is not null)
        {
            if (canvas is DisplayList displayList) displayList.StateHash = HashCode.Combine(displayList.StateHash, Opacity, Tint);
            canvas.SaveLayer(Bounds, veil);
        }
        renderer.Draw(canvas, PuppetRig, place);
        if (veil is not null) canvas.Restore();
    }

    protected override void OnDestroyed() => cache?.Dispose();

    /// <summary>Its parts lie over each other, so that it is coloured and faded as a whole.</summary>
    private SKPaint? Veil()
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

    /// <summary>From the drawing to the place of the object.</summary>
    private Matrix3x2 Stand(PuppetRig shape)
    {
        var side = IsMirrored ? -shape.Size : shape.Size;
        return new Matrix3x2(side, 0, 0, shape.Size, -shape.Feet.X * side, -shape.Feet.Y * shape.Size);
    }

    private Vector2? Find(PuppetPart part, string name, in Matrix3x2 above)
    {
        var matrix = part.Place(Pose[part.Index]) * above;
        if (part.Name == name) return Vector2.Transform(part.Pin ?? default, matrix);
        foreach (var child in part.Children)
        {
            if (Find(child, name, matrix) is { } found) return found;
        }
        return null;
    }

    private void Wear(PuppetAppearance next)
    {
        appearance = next;
        puppetRig = null;
    }
}
