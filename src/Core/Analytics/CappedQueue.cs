using System.Collections;

namespace Pawnhollow.Core;

/// <summary>A queue that drops its oldest items when it is full.</summary>
public sealed class CappedQueue<T>(int capacity) : IReadOnlyCollection<T> where T : class
{
    private readonly List<T> items = [];

    /// <summary>Raised before the oldest item is dropped. A handler can remove items, so that none is lost.</summary>
    public event Action? CapacityReached;

    public int Count => items.Count;

    public void Enqueue(T item)
    {
        if (items.Count >= capacity) CapacityReached.Raise();
        // A handler may have made room already.
        while (items.Count >= capacity) items.RemoveAt(0);
        items.Add(item);
    }

    public void AddRange(IEnumerable<T> range)
    {
        foreach (var item in range) Enqueue(item);
    }

    /// <summary>Removes these items, wherever they are in the queue by now.</summary>
    public void Remove(IEnumerable<T> range)
    {
        var removed = new HashSet<T>(range, ReferenceEqualityComparer.Instance);
        items.RemoveAll(removed.Contains);
    }

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
