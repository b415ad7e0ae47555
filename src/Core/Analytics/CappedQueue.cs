using System.Collections;

namespace Pawnhollow.Core;

/// <summary>A queue that lets go of its oldest when it is full.</summary>
public sealed class CappedQueue<T>(int capacity) : IReadOnlyCollection<T> where T : class
{
    private readonly List<T> items = [];

    /// <summary>Before the oldest is let go.</summary>
    public event Action? CapacityReached;

    public int Count => items.Count;

    public void Enqueue(T item)
    {
        if (items.Count >= capacity)
        {
            CapacityReached.Raise();
            items.RemoveRange(0, items.Count - capacity + 1);
        }
        items.Add(item);
    }

    public void AddRange(IEnumerable<T> range)
    {
        foreach (var item in range) Enqueue(item);
    }

    /// <summary>Takes these out, wherever they have got to meanwhile.</summary>
    public void Remove(IEnumerable<T> range)
    {
        var gone = new HashSet<T>(range, ReferenceEqualityComparer.Instance);
        items.RemoveAll(gone.Contains);
    }

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
