using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A picture that is repeated over an area without a seam, such as waves, and can be pushed along.</summary>
public sealed class Pattern : Visual
{
    private readonly string? name;
    private Picture? picture;

    /// <param name="picture">The name of the picture.</param>
    /// <param name="area">In the units of the drawings, around the place of the object.</param>
    public Pattern(string picture, SKRect area)
    {
        name = picture;
        Area = area;
    }

    public Pattern(Picture picture, SKRect area)
    {
        this.picture = picture;
        Area = area;
    }

    public Picture Picture
    {
        get => picture ??= Game.Content.Get<Picture>(name!);
        set
        {
            picture = value;
            Changed();
        }
    }

    public SKRect Area
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>How far it is from one to the next; usually the size of the picture.</summary>
    public SKSize? Repeat
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>How far the picture is pushed to the right and upwards, in widths and heights of itself. What leaves on one side comes back on the other.</summary>
    public Vector2 Offset
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Changed();
        }
    }

    public override SKRect Bounds => Area;

    protected internal override void Draw(SKCanvas canvas)
    {
        var place = canvas.TotalMatrix;
        var own = Picture.Bounds;
        var step = Repeat ?? own.Size;
        if (step.Width <= 0 || step.Height <= 0) return;
        canvas.Save();
        canvas.ClipRect(Area);
        var seen = canvas.LocalClipBounds;
        var start = new SKPoint((Offset.X - MathF.Floor(Offset.X)) * step.Width, (MathF.Floor(Offset.Y) - Offset.Y) * step.Height);
        var (left, right) = Range(seen.Left, seen.Right, own.Left + start.X, own.Right + start.X, step.Width);
        var (top, bottom) = Range(seen.Top, seen.Bottom, own.Top + start.Y, own.Bottom + start.Y, step.Height);
        for (var y = top; y <= bottom; y++)
        {
            for (var x = left; x <= right; x++)
            {
                canvas.SetMatrix(Fit(place, start.X + x * step.Width, start.Y + y * step.Height, step));
                Picture.Draw(canvas, Tint, Opacity);
            }
        }
        canvas.Restore();
    }

    /// <summary>Each repetition fills whole pixels, so that no seam is seen between them.</summary>
    private static SKMatrix Fit(in SKMatrix place, float x, float y, SKSize step)
    {
        if (place is not { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 }) return place.PreConcat(SKMatrix.CreateTranslation(x, y));
        var (left, width) = Pixel.Span(place.TransX + x * place.ScaleX, step.Width * place.ScaleX);
        var (top, height) = Pixel.Span(place.TransY + y * place.ScaleY, step.Height * place.ScaleY);
        return SKMatrix.CreateScaleTranslation(width / step.Width, height / step.Height, left, top);
    }

    /// <summary>The first and the last repetition that reach into what is seen.</summary>
    private static (int First, int Last) Range(float from, float to, float start, float end, float step) =>
        ((int)MathF.Ceiling((from - end) / step), (int)MathF.Floor((to - start) / step));
}
