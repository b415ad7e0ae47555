using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Repeats a picture over an area without a visible seam, such as waves. <see cref="Offset"/> scrolls it.</summary>
public sealed class Pattern : Visual
{
    private readonly string? name;
    private Picture? picture;

    /// <param name="picture">The name of the picture.</param>
    /// <param name="area">In drawing units, relative to the object.</param>
    public Pattern(string picture, SKRect area)
    {
        name = picture;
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

    /// <summary>Distance between two repetitions; by default the size of the picture.</summary>
    public SKSize? Repeat
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>How far the pattern is scrolled to the right and upwards, in repetitions. Only the fraction counts.</summary>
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
        var matrix = canvas.TotalMatrix;
        var isUpright = matrix is { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 };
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
                canvas.SetMatrix(isUpright
                    ? Fit(matrix.MapPoint(start), x, y, step.Width * matrix.ScaleX, step.Height * matrix.ScaleY, step)
                    : matrix.PreConcat(SKMatrix.CreateTranslation(start.X + x * step.Width, start.Y + y * step.Height)));
                Picture.Draw(canvas, Tint, Opacity);
            }
        }
        canvas.Restore();
    }

    /// <summary>Aligns each repetition to whole pixels, so that no seam is visible.</summary>
    private static SKMatrix Fit(SKPoint start, int x, int y, float width, float height, SKSize step)
    {
        var (left, wide) = PixelSnapping.Span(x * width, width);
        var (top, high) = PixelSnapping.Span(y * height, height);
        return SKMatrix.CreateScaleTranslation(wide / step.Width, high / step.Height, start.X + left, start.Y + top);
    }

    /// <summary>Returns the first and the last visible repetition.</summary>
    private static (int First, int Last) Range(float from, float to, float start, float end, float step) =>
        ((int)MathF.Ceiling((from - end) / step), (int)MathF.Floor((to - start) / step));
}
