using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Draws a picture at the position of its object, which is the point 0,0 of the drawing.</summary>
public sealed class Sprite : Visual
{
    private readonly string? name;
    private Picture? picture;

    /// <summary>Takes the name of a picture in the catalogue. It is looked up when it is first drawn.</summary>
    public Sprite(string picture) => name = picture;

    public Sprite(Picture? picture = null) => this.picture = picture;

    /// <summary>The picture; null draws nothing.</summary>
    public Picture? Picture
    {
        get => picture ??= name is null ? null : Game.Content.Get<Picture>(name);
        set
        {
            picture = value;
            Changed();
        }
    }

    /// <summary>The point of the drawing that lies at the position of the object.</summary>
    public SKPoint Origin
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>
    /// Stretches the picture so that the drawn object, without its shadow, fills this box: for sheets of paper and speech bubbles. The box
    /// is relative to the object of the sprite. Null keeps the original size.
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
            return bounds;
        }
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        if (Picture is null) return;
        if (Origin != default) canvas.Translate(-Origin.X, -Origin.Y);
        if (Box is { } box) Picture.Draw(canvas, box, Tint, Opacity);
        else Picture.Draw(canvas, Tint, Opacity);
    }
}
