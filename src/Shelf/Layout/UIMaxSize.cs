using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>
/// Leaves what lies in the row or column on its object at most so much room. The rest lies at the edges, as much on one side as on the other; one
/// that is free in its own row becomes smaller itself.
/// </summary>
public sealed class UIMaxSize : Component
{
    [Self] private readonly Layout layout = null!;

    /// <summary>Null when it may be as wide as it is.</summary>
    public float? MaxWidth { get; set; }

    /// <summary>The same for its height.</summary>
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
