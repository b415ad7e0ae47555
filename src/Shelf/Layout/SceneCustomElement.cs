using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// An element that a product adds to the screens of a game, without a reference from the game to the product. Bind one service per
/// element.
/// </summary>
/// <param name="Anchor">The corner, edge or centre of the screen where it is placed.</param>
/// <param name="Template">Creates the element, once for each matching container.</param>
public sealed record SceneCustomElement(Vector2 Anchor, Func<Element> Template)
{
    /// <summary>Index among the existing children of the container; last by default.</summary>
    public int SiblingIndex { get; init; } = int.MaxValue;
}
