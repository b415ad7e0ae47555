namespace Pawnhollow;

/// <summary>
/// The player's items, one layer per item type. Throws an exception with the reason if a change is impossible, and raises an event for
/// every changed amount.
/// </summary>
/// <example><code>
/// var inventory = new Inventory("Beginning", new InventoryLayer("Coins", coins, new Slot(1, 1)));
/// inventory.AddItem(coin, 3);
/// </code></example>
public sealed class Inventory
{
    private readonly List<InventoryLayer> layers = [];

    public Inventory(string name, params IEnumerable<InventoryLayer> layers)
    {
        Name = name;
        foreach (var layer in layers) AddLayer(layer);
    }

    public string Name { get; }

    public IReadOnlyList<InventoryLayer> Layers => layers;

    public IEnumerable<ItemType> SupportedLayers => layers.Select(layer => layer.ItemType);

    public event Action<ItemChange>? ItemAmounted;

    /// <summary>Raised when an item loses its slot.</summary>
    public event Action<ItemChange>? ItemRemoved;

    public event Action<ItemChange>? ItemSelected;

    public event Action<InventoryLayer>? LayerAdded;

    public event Action<InventoryLayer>? LayerRemoved;

    public void AddItem(Item item, int amount) => GetSupportedLayer(item).AddItem(item, amount);

    public void RemoveItem(Item item, int amount) => GetSupportedLayer(item).RemoveItem(item, amount);

    /// <summary>
    /// Removes and adds items as one transaction. If any item is refused, or is unique and owned already, throws and changes nothing.
    /// </summary>
    public void Exchange(IReadOnlyList<(Item Item, int Amount)> taken, IReadOnlyList<(Item Item, int Amount)> given)
    {
        // Try the exchange on a copy first: if that throws, this inventory stays unchanged.
        Copy().Change(taken, given);
        Change(taken, given);
    }

    public bool CanExchange(IReadOnlyList<(Item Item, int Amount)> taken, IReadOnlyList<(Item Item, int Amount)> given)
    {
        try
        {
            Copy().Change(taken, given);
            return true;
        }
        catch (Exception refusal) when (refusal is ArgumentException or InvalidOperationException)
        {
            return false;
        }
    }

    /// <inheritdoc cref="InventoryLayer.GetItemAmount"/>
    public int GetItemAmount(Item item) => GetSupportedLayer(item).GetItemAmount(item);

    /// <summary>Number of these items; 0 if there are none.</summary>
    public int Count(Item item) => Math.Max(GetItemAmount(item), 0);

    /// <summary>How many more of these the player can own.</summary>
    public int GetRoomFor(Item item) => Math.Max(item.Multiplicity - Count(item), 0);

    public bool ContainsItem(Item item) => GetSupportedLayer(item).ContainsItem(item);

    /// <inheritdoc cref="InventoryLayer.ClearAmounts"/>
    public void ClearAmounts()
    {
        foreach (var layer in layers) layer.ClearAmounts();
    }

    public bool ContainsLayer(ItemType itemType) => layers.Exists(layer => layer.ItemType == itemType);

    public InventoryLayer GetLayer(ItemType itemType) => layers.Find(layer => layer.ItemType == itemType)
        ?? throw new InvalidOperationException($"No layers support {itemType.Name} item type");

    public InventoryLayer GetLayer(string name) => layers.Find(layer => layer.Name == name)
        ?? throw new ArgumentException($"No layers with name {name}");

    public void AddLayer(InventoryLayer layer)
    {
        if (layers.Exists(other => other.Name == layer.Name))
            throw new ArgumentException($"Layer with name {layer.Name} is already contained");
        if (ContainsLayer(layer.ItemType)) throw new ArgumentException($"Layer with item type {layer.ItemType} is already contained");
        layer.Inventory = this;
        layers.Add(layer);
        LayerAdded.Raise(layer);
    }

    public void RemoveLayer(string name) =>
        RemoveLayer(layers.Find(layer => layer.Name == name) ?? throw new ArgumentException($"Layer {name} is not contained"));

    public void RemoveLayer(ItemType itemType) => RemoveLayer(layers.Find(layer => layer.ItemType == itemType)
        ?? throw new ArgumentException($"Layer for item type {itemType.Name} is not contained"));

    /// <summary>A copy with the same items in the same slots, without event handlers.</summary>
    public Inventory Copy() => new($"{Name} (copy)", layers.Select(layer => layer.Copy()));

    internal void RaiseItemAmounted(InventoryItem entry) => ItemAmounted.Raise(Change(entry));

    internal void RaiseItemRemoved(InventoryItem entry) => ItemRemoved.Raise(Change(entry));

    internal void RaiseItemSelected(InventoryItem entry) => ItemSelected.Raise(Change(entry));

    private ItemChange Change(InventoryItem entry) => new(this, entry.Item, entry.Position, entry.Amount);

    private void Change(IReadOnlyList<(Item Item, int Amount)> taken, IReadOnlyList<(Item Item, int Amount)> given)
    {
        foreach (var (item, amount) in taken) RemoveItem(item, amount);
        foreach (var (item, amount) in given)
        {
            var before = Count(item);
            AddItem(item, amount);
            if (Count(item) == before) throw new ArgumentException($"{Name}: {item.Name} is there already, and there can be only one");
        }
    }

    private InventoryLayer GetSupportedLayer(Item item) => layers.Find(layer => layer.Supports(item))
        ?? throw new InvalidOperationException($"No layers support {item.ItemType.Name} type for item {item.Name}");

    private void RemoveLayer(InventoryLayer layer)
    {
        layers.Remove(layer);
        LayerRemoved.Raise(layer);
    }
}
