using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>What one often wants of an object and of those below it.</summary>
public static class ThingExtensions
{
    /// <summary>Itself, then the object above it, and so on to the top.</summary>
    public static IEnumerable<Thing> Upwards(this Thing thing)
    {
        for (var one = thing; one is not null; one = one.Parent) yield return one;
    }

    /// <summary>All objects below it, each followed by those below that.</summary>
    public static IEnumerable<Thing> Descendants(this Thing thing) =>
        thing.Children.SelectMany(child => child.Descendants().Prepend(child));

    /// <summary>Destroys all objects below it, before the call returns.</summary>
    public static void ClearChildren(this Thing thing)
    {
        foreach (var child in thing.Children.ToArray()) child.DestroyNow();
    }

    /// <summary>
    /// What it and the objects below it cover of the world as they are drawn, without those that sleep; top is the smaller number.
    /// Empty, at its own place, when there is nothing to see.
    /// </summary>
    public static SKRect DrawnBounds(this Thing thing, params IReadOnlyCollection<Thing> except)
    {
        var bounds = SKRect.Empty;
        Grow(thing);
        return bounds.IsEmpty ? SKRect.Create(thing.WorldPosition.X, thing.WorldPosition.Y, 0, 0) : bounds;

        void Grow(Thing one)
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
