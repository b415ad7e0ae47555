using System.Collections;

namespace Pawnhollow.Shelf;

/// <summary>A named list without duplicates.</summary>
public class AssetCollection<T>(string name) : ICollection<T> where T : class
{
    private readonly List<T> items = [];

    public string Name => name;

    public int Count => items.Count;

    /// <summary>For information only: the list can still be changed.</summary>
    public bool IsReadOnly { get; init; }

    public void Add(T item)
    {
        if (items.Contains(item)) throw new ArgumentException($"Item {item} is already contained by asset collection {name}");
        items.Add(item);
    }

    public bool Remove(T item) => items.Remove(item);

    public void Clear() => items.Clear();

    public bool Contains(T item) => items.Contains(item);

    public void CopyTo(T[] array, int arrayIndex) => items.CopyTo(array, arrayIndex);

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
