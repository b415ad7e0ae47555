using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Makes its object as much larger or smaller as the rectangle above it is than the one for which it was drawn, once that has a size.</summary>
/// <param name="idealParentSize">The size for which it was drawn.</param>
public sealed class ParentRectTransformFitter(Vector2 idealParentSize) : Component
{
    protected override void OnEnabled() => _ = Run(async () =>
    {
        if (GameObject.Parent?.Find<Element>() is not { } parent) return;
        await Until(() => parent.Width > 0 && parent.Height > 0);
        var fit = parent.Size / idealParentSize;
        GameObject.Scale = new Vector2(Math.Min(fit.X, fit.Y));
    });
}
