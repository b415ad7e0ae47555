using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>Extensions that walk, clear or measure a tree of objects.</summary>
public static class GameObjectExtensions
{
    /// <summary>Returns the object itself, then its ancestors up to the root.</summary>
    public static IEnumerable<GameObject> SelfAndAncestors(this GameObject gameObject)
    {
        for (var current = gameObject; current is not null; current = current.Parent) yield return current;
    }

    /// <summary>Returns all objects below this one, each followed by its own descendants.</summary>
    public static IEnumerable<GameObject> Descendants(this GameObject gameObject) =>
        gameObject.Children.SelectMany(child => child.Descendants().Prepend(child));

    /// <summary>Destroys all objects below this one during the call, not at the end of the frame.</summary>
    public static void ClearChildren(this GameObject gameObject)
    {
        foreach (var child in gameObject.Children.ToArray()) child.DestroyNow();
    }

    /// <summary>
    /// Returns the bounds, in the world, of everything that an object and its active descendants draw. As y points upwards, <c>Top</c> is
    /// the lower edge. If there is nothing to see, the result is empty and lies at the object's position.
    /// </summary>
    /// <param name="gameObject">The object to measure.</param>
    /// <param name="except">Objects to leave out, with all that is below them.</param>
    public static SKRect DrawnBounds(this GameObject gameObject, params IReadOnlyCollection<GameObject> except)
    {
        var bounds = SKRect.Empty;
        Grow(gameObject);
        return bounds.IsEmpty ? SKRect.Create(gameObject.WorldPosition.X, gameObject.WorldPosition.Y, 0, 0) : bounds;

        void Grow(GameObject current)
        {
            if (!current.IsActiveInTree || except.Contains(current)) return;
            foreach (var visual in current.All<Visual>())
            {
                if (!visual.WorldBounds.IsEmpty) bounds = bounds.IsEmpty ? visual.WorldBounds : SKRect.Union(bounds, visual.WorldBounds);
            }
            foreach (var child in current.Children) Grow(child);
        }
    }
}
