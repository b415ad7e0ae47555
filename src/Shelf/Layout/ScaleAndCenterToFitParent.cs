using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>
/// Lets drawings of the world, such as a piece, fill the rectangle of the interface in which they hang. Call <see cref="Reset"/> after
/// they have been exchanged.
/// </summary>
public sealed class ScaleAndCenterToFitParent : Component
{
    [Parent(Optional = true)] private readonly Element? parent = null;

    /// <summary>What they cover in their own space, upwards; top is the smaller number.</summary>
    private SKRect bounds;

    /// <summary>Multiplied with the size that would fit, each way, before the smaller one is taken.</summary>
    public Vector2 ScaleFactor { get; init; } = Vector2.One;

    /// <summary>Whether they are also moved to their place.</summary>
    public bool Center { get; init; }

    /// <summary>Where they lie in the rectangle, from -1, -1 at the lower left over 0, 0 in the middle to 1, 1.</summary>
    public Vector2 AnchorPoint { get; init; }

    /// <summary>How far they are moved from there, in halves of their own size.</summary>
    public Vector2 LocalAnchor { get; init; }

    /// <summary>Whether what sleeps is measured, too.</summary>
    public bool IncludeDisabled { get; init; } = true;

    /// <summary>Measures them again.</summary>
    public void Reset()
    {
        var drawn = SKRect.Empty;
        foreach (var visual in GameObject.AllBelow<Visual>(IncludeDisabled))
        {
            drawn = drawn.IsEmpty ? visual.WorldBounds : SKRect.Union(drawn, visual.WorldBounds);
        }
        var (low, high) = (GameObject.ToLocal(new Vector2(drawn.Left, drawn.Top)), GameObject.ToLocal(new Vector2(drawn.Right, drawn.Bottom)));
        bounds = new SKRect(low.X, low.Y, high.X, high.Y);
    }

    protected override void OnStarted() => Reset();

    protected override void LateUpdate()
    {
        if (parent is null || bounds.Width <= 0 || bounds.Height <= 0) return;
        var own = new Vector2(bounds.Width, bounds.Height);
        var fit = parent.Size / own * ScaleFactor;
        var scale = Math.Min(fit.X, fit.Y);
        GameObject.Scale = new Vector2(scale);
        if (!Center) return;
        var middle = (Anchor.Middle - parent.Pivot + AnchorPoint / 2) * parent.Size;
        GameObject.Position = middle + scale * (LocalAnchor * own / 2 - new Vector2(bounds.MidX, bounds.MidY));
    }
}
