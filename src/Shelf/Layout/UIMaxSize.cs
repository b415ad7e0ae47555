using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>
/// Limits the size of the content in the layout on its object, with equal padding on both sides. A layout that is free in its own parent
/// is resized instead.
/// </summary>
public sealed class UIMaxSize : Component
{
    [Self] private readonly Layout layout = null!;

    /// <summary>Null for no limit.</summary>
    public float? MaxWidth { get; set; }

    /// <summary>Null for no limit.</summary>
    public float? MaxHeight { get; set; }

    protected override void LateUpdate()
    {
        var (x, y) = (0f, 0f);
        if (layout.IsFree && GameObject.Parent?.Find<Element>() is { } parent)
        {
            layout.Sized(Math.Min(parent.Width, MaxWidth ?? layout.Width), Math.Min(parent.Height, MaxHeight ?? layout.Height));
        }
        else
        {
            (x, y) = (HalfBeyond(layout.Width, MaxWidth), HalfBeyond(layout.Height, MaxHeight));
        }
        layout.Padding = new SKRect(x, y, x, y);
    }

    private static float HalfBeyond(float size, float? most) => MathF.Ceiling(Math.Max(0, size - (most ?? size)) / 2);
}
