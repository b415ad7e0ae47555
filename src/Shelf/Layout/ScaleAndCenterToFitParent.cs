using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>
/// Scales world visuals, such as a piece, to fit the interface element that contains them. Call <see cref="Reset"/> after replacing the
/// visuals.
/// </summary>
public sealed class ScaleAndCenterToFitParent : Component
{
    [Parent(Optional = true)] private readonly Element? parent = null;

    /// <summary>Bounds of the visuals in local space. The y-axis points up, so Top is the smaller number.</summary>
    private SKRect bounds;

    /// <summary>Factor for the fitting scale of each axis, applied before the smaller one is used for both.</summary>
    public Vector2 ScaleFactor { get; init; } = Vector2.One;

    /// <summary>Whether the visuals are also positioned.</summary>
    public bool Center { get; init; }

    /// <summary>Position in the element, from (-1, -1) at the lower left to (1, 1) at the upper right.</summary>
    public Vector2 AnchorPoint { get; init; }

    /// <summary>Offset from that position, in halves of the visuals' own size.</summary>
    public Vector2 LocalAnchor { get; init; }

    /// <summary>Whether inactive objects are measured, too.</summary>
    public bool IncludeDisabled { get; init; } = true;

    /// <summary>Measures the visuals again.</summary>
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
