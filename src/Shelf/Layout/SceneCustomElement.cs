using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Something that a product adds to the screens of a game which knows nothing of it. Bind one for each.</summary>
/// <param name="Anchor">The corner, the edge or the middle of the screen to which it belongs.</param>
/// <param name="Template">Makes one for each place that there is.</param>
public sealed record SceneCustomElement(Vector2 Anchor, Func<Element> Template)
{
    /// <summary>Its place among those that are there before it; the last one when nothing is said.</summary>
    public int SiblingIndex { get; init; } = int.MaxValue;
}
