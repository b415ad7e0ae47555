/*
 * Walks the tree of things in the opposite order to ElementPainter, children before their parent
 * and the last child first, so that what is painted on top wins. Find tests an element and
 * FindBelow its children, calling each other with the point converted into the child's own space.
 * A solid element without a taker still ends the search, with a null area.
 */
using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Finds who lies under a point of a canvas, from front to back.</summary>
internal static class ElementHits
{
    /// <summary>The point is measured from the pivot of the element, upwards. True when something lies there, with or without a taker.</summary>
    public static bool Find(Element element, Vector2 point, bool withMargins, out TouchArea? area)
    {
        area = null;
        if (!element.Touchable || element.Opacity <= 0) return false;
        // A point outside such an element misses its children too, so their margins can't reach
        // past its edge.
        if ((element.Clips || element.Rounding > 0 || element.Stencil is not null) && !IsIn(element, point, 0)) return false;
        if (FindBelow(element.Thing, point, withMargins, out area)) return true;
        if (!element.IsOn) return false;
        if (element.Thing.Find<TouchArea>() is { IsActive: true } taker && IsIn(element, point, withMargins ? taker.Margin : 0))
        {
            area = taker;
            return true;
        }
        return element.Solid && IsIn(element, point, 0);
    }

    private static bool FindBelow(Thing thing, Vector2 point, bool withMargins, out TouchArea? area)
    {
        for (var i = thing.Children.Count - 1; i >= 0; i--)
        {
            var child = thing.Children[i];
            // A scale of zero shows nothing and would divide by zero below.
            if (!child.IsAwake || child.Scale.X == 0 || child.Scale.Y == 0) continue;
            var inside = point - child.Position;
            // Undoes the painter's placing backwards, turn before scale: with Turn 90, (0, 10)
            // becomes (10, 0).
            if (child.Turn != 0) inside = Vector2.Transform(inside, Matrix3x2.CreateRotation(-child.Turn * MathF.PI / 180));
            inside /= child.Scale;
            if (child.Find<Element>() is { } element ? Find(element, inside, withMargins, out area) : FindBelow(child, inside, withMargins, out area)) return true;
        }
        area = null;
        return false;
    }

    private static bool IsIn(Element element, Vector2 point, float margin)
    {
        var box = element.Box;
        box.Inflate(margin, margin);
        // The box counts y downwards; IsThere gets fractions of the widened box.
        return box.Contains(point.X, -point.Y) && element.IsThere(new Vector2(point.X - box.Left, -point.Y - box.Top) / new Vector2(box.Width, box.Height));
    }
}
