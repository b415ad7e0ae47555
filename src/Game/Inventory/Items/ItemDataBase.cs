namespace Pawnhollow;

/// <summary>All items and item types of the game, by name. Used to look up the items of a save.</summary>
public sealed class ItemDataBase
{
    private readonly SortedDictionary<string, Item> items = new(StringComparer.Ordinal);

    /// <summary>If two items have the same name, the later one replaces the earlier one.</summary>
    public ItemDataBase(IEnumerable<Item> items, IEnumerable<ItemType> itemTypes)
    {
        foreach (var item in items) this.items[item.Name] = item;
        ItemTypes = [.. itemTypes];
    }

    /// <summary>Sorted by name.</summary>
    public IReadOnlyCollection<Item> Items => items.Values;

    public IReadOnlyCollection<ItemType> ItemTypes { get; }

    /// <summary>Names of items that were removed from the game. Old saves may still contain them.</summary>
    public IReadOnlySet<string> DeletedItems { get; init; } = new HashSet<string>();

    public bool ContainsItem(string name) => items.ContainsKey(name);

    public Item GetItem(string name) => items.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"There is no item \"{name}\".");
}
