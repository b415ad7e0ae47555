using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Finds the element at a point of a canvas, searching from front to back.</summary>
internal static class ElementHitTest
{
    /// <summary>
    /// Returns the foremost element that receives or blocks touches at the point, which is relative to the pivot, y upwards.
    /// </summary>
    public static Element? Find(Element element, Vector2 point, bool withMargins)
    {
        if (!element.Touchable || element.Opacity <= 0) return null;
        if (element.IsWindow && !IsIn(element, point, 0)) return null;
        if (FindBelow(element.GameObject, point, withMargins) is { } found) return found;
        if (!element.IsOn) return null;
        var receiver = element.Receiver;
        if (receiver is null && !element.Solid) return null;
        return IsIn(element, point, withMargins && receiver is not null ? receiver.Margin : 0) ? element : null;
    }

    private static Element? FindBelow(GameObject gameObject, Vector2 point, bool withMargins)
    {
        for (var i = gameObject.Children.Count - 1; i >= 0; i--)
        {
            var child = gameObject.Children[i];
            if (!child.IsActiveInTree || child.Scale.X == 0 || child.Scale.Y == 0) continue;
            var inside = point - child.Position;
            if (child.Rotation != 0) inside = Vector2.Transform(inside, Matrix3x2.CreateRotation(-child.Rotation * MathF.PI / 180));
            inside /= child.Scale;
            var found = child.Element is { } element ? Find(element, inside, withMargins) : FindBelow(child, inside, withMargins);
            if (found is not null) return found;
        }
        return null;
    }

    private static bool IsIn(Element element, Vector2 point, float margin)
    {
        var box = element.Box;
        box.Inflate(margin, margin);
        return box.Contains(point.X, -point.Y);
    }
}
