namespace Pawnhollow.Framework;

/// <summary>Lets chance choose from lists.</summary>
public static class RandomExtensions
{
    /// <summary>Draws one out of the list, which is shorter then.</summary>
    public static T Take<T>(this RandomNumbers random, IList<T> list)
    {
        if (list.Count == 0) throw new ArgumentException("There is nothing to draw from: the list is empty.", nameof(list));
        var at = random.Int(0, list.Count);
        var drawn = list[at];
        list.RemoveAt(at);
        return drawn;
    }
}
