using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// Scales its object by the ratio of the parent's size to the size for which it was designed. Waits until the parent has a size.
/// </summary>
/// <param name="idealParentSize">The parent size for which the object was designed.</param>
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
