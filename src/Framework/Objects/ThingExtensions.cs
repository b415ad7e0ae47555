using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>What one often wants of an object and of those below it.</summary>
public static class ThingExtensions
{
    /// <summary>Itself, then the object above it, and so on to the top.</summary>
    public static IEnumerable<GameObject> Upwards(this GameObject gameObject)
    {
        for (var one = gameObject; one is not null; one = one.Parent) yield return one;
    }

    /// <summary>All objects below it, each followed by those below that.</summary>
    public static IEnumerable<GameObject> Descendants(this GameObject gameObject) =>
        gameObject.Children.SelectMany(child => child.Descendants().Prepend(child));

    /// <summary>Destroys all objects below it, before the call returns.</summary>
    public static void ClearChildren(this GameObject gameObject)
    {
        foreach (var child in gameObject.Children.ToArray()) child.DestroyNow();
    }

    /// <summary>
    /// What it and the objects below it cover of the world as they are drawn, without those that sleep; top is the smaller number.
    /// Empty, at its own place, when there is nothing to see.
    /// </summary>
    public static SKRect DrawnBounds(this GameObject gameObject, params IReadOnlyCollection<GameObject> except)
    {
        var bounds = SKRect.Empty;
        Grow(gameObject);
        return bounds.IsEmpty ? SKRect.Create(gameObject.WorldPosition.X, gameObject.WorldPosition.Y, 0, 0) : bounds;

        void Grow(GameObject one)
        {
            if (!one.IsActiveInTree || except.Contains(one)) return;
            foreach (var visual in one.All<Visual>())
            {
                if (!visual.WorldBounds.IsEmpty) bounds = bounds.IsEmpty ? visual.WorldBounds : SKRect.Union(bounds, visual.WorldBounds);
            }
            foreach (var child in one.Children) Grow(child);
        }
    }
}
