using System.Numerics;

namespace Pawnhollow.Shelf;

public static class ElementExtensions
{
    /// <summary>
    /// Sets the anchors to the current corners, so that the element scales with its parent. Its current bounds don't change.
    /// </summary>
    public static T AnchorsToCorners<T>(this T element) where T : Element
    {
        if (element.GameObject.Parent?.Find<Element>() is not { } above) return element;
        var (min, max) = (Part(element.AnchorMin, element.OffsetMin), Part(element.AnchorMax, element.OffsetMax));
        (element.AnchorMin, element.AnchorMax) = (min, max);
        return element.CornersToAnchors();

        // Avoid a division by zero if the parent has no size.
        Vector2 Part(Vector2 anchor, Vector2 offset) => new(
            above.Width > 0 ? anchor.X + offset.X / above.Width : anchor.X,
            above.Height > 0 ? anchor.Y + offset.Y / above.Height : anchor.Y);
    }

    /// <summary>Moves the corners to the anchors, so that the element fills the area between them.</summary>
    public static T CornersToAnchors<T>(this T element) where T : Element
    {
        element.OffsetMin = element.OffsetMax = Vector2.Zero;
        return element;
    }
}
