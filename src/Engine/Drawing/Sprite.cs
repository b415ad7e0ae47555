using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A picture at the place of its object: the point 0,0 of the drawing lies there.</summary>
public sealed class Sprite : Visual
{
    private readonly string? name;
    private Picture? picture;

    /// <summary>With a picture from the catalogue, looked up when it is first drawn.</summary>
    public Sprite(string picture) => name = picture;

    public Sprite(Picture? picture = null) => this.picture = picture;

    /// <summary>None draws nothing.</summary>
    public Picture? Picture
    {
        get => picture ??= name is null ? null : Game.Content.Get<Picture>(name);
        set
        {
            picture = value;
            Changed();
        }
    }

    /// <summary>The point of the drawing that lies at the place of the object.</summary>
    public SKPoint Origin
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Looks the other way.</summary>
    public bool Mirrored
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>
    /// Stretches it so that the thing itself, without its shadow, fills this box around the place of the object: for paper and
    /// bubbles. Without one it is as large as it was drawn.
    /// </summary>
    public SKRect? Box
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    public override SKRect Bounds
    {
        get
        {
            if (Picture is null) return SKRect.Empty;
            var bounds = Box is { } box ? Picture.Covers(box) : Picture.Bounds;
            bounds.Offset(-Origin.X, -Origin.Y);
            return Mirrored ? new SKRect(-bounds.Right, bounds.Top, -bounds.Left, bounds.Bottom) : bounds;
        }
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        if (Picture is null) return;
        if (Mirrored) canvas.Scale(-1, 1);
        if (Origin != default) canvas.Translate(-Origin.X, -Origin.Y);
        if (Box is { } box) Picture.Draw(canvas, box, Tint, Opacity);
        else Picture.Draw(canvas, Tint, Opacity);
    }
}
