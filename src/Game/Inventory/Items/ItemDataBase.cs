namespace Pawnhollow;

/// <summary>All items and item types of the game, by name. Used to look up the items of a save.</summary>
public sealed class ItemDataBase
{
    private readonly SortedDictionary<string, Item> items = new(StringComparer.Ordinal);
    private readonly SortedDictionary<string, ItemType> itemTypes = new(StringComparer.Ordinal);

    /// <summary>If two items have the same name, the later one replaces the earlier one.</summary>
    public ItemDataBase(IEnumerable<Item> items, IEnumerable<ItemType> itemTypes)
    {
        foreach (var item in items) this.items[item.Name] = item;
        foreach (var itemType in itemTypes) this.itemTypes[itemType.Name] = itemType;
    }

    /// <summary>Sorted by name.</summary>
    public IReadOnlyCollection<Item> Items => items.Values;

    /// <inheritdoc cref="Items"/>
    public IReadOnlyCollection<ItemType> ItemTypes => itemTypes.Values;

    /// <summary>Names of items that were removed from the game. Old saves may still contain them.</summary>
    public IReadOnlySet<string> DeletedItems { get; init; } = new HashSet<string>();

    public bool ContainsItem(string name) => items.ContainsKey(name);

    public bool ContainsItem(Item item) => ContainsItem(item.Name);

    public Item GetItem(string name) => items.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"There is no item \"{name}\".");

    public ItemType? GetItemType(string name) => itemTypes.GetValueOrDefault(name);

    public bool ContainsItemType(string name) => itemTypes.ContainsKey(name);

    public bool ContainsItemType(ItemType itemType) => itemTypes.ContainsValue(itemType);

    public void AddItem(Item item)
    {
        if (!items.TryAdd(item.Name, item)) throw new ArgumentException($"The item {item.Name} is already in the database");
    }

    public void RemoveItem(Item item)
    {
        if (!items.Remove(item.Name)) throw new ArgumentException($"The item {item.Name}is not in the database");
    }

    public void AddItemType(ItemType itemType)
    {
        if (!itemTypes.TryAdd(itemType.Name, itemType))
            throw new ArgumentException($"The itemType {itemType.Name} is already in the database");
    }

    public void RemoveItemType(ItemType itemType)
    {
        if (!itemTypes.Remove(itemType.Name)) throw new ArgumentException($"The itemType {itemType.Name} is not in the database");
    }

    /// <summary>Removes all items and types, but keeps <see cref="DeletedItems"/>.</summary>
    public void Clear()
    {
        items.Clear();
        itemTypes.Clear();
    }
}
