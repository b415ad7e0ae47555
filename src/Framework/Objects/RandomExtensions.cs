namespace Pawnhollow.Framework;

public static class RandomExtensions
{
    /// <summary>Removes a random item from a list and returns it.</summary>
    public static T Take<T>(this RandomNumbers random, IList<T> list)
    {
        if (list.Count == 0) throw new ArgumentException("The list is empty.", nameof(list));
        var index = random.Int(0, list.Count);
        var item = list[index];
        list.RemoveAt(index);
        return item;
    }
}
