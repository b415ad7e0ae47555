namespace Pawnhollow;

/// <summary>
/// The way to what the child owns. It plays with a copy of the inventory with which everybody begins, tells of every change,
/// and knows which things are still flying to their place on the screen.
/// </summary>
public sealed class InventorySystem : IDisposable
{
    private readonly InventorySystemSettings settings;
    private readonly SceneList? scenes;
    private readonly Handlers<Inventory> inventorySet = new();
    private readonly Handlers<Inventory> inventoryUnset = new();
    private readonly Handlers<ItemChange> itemAmounted = new();
    private readonly Handlers<ItemChange> itemSelected = new();
    private readonly Handlers<ItemChange> itemRemoved = new();
    private readonly Dictionary<Item, int> onTheWay = [];
    private Inventory inventory;
    private List<ItemChange>? transaction;

    public InventorySystem(InventorySystemSettings settings, SceneList? scenes = null)
    {
        this.settings = settings;
        this.scenes = scenes;
        inventory = Take(settings.InventoryOnAwake);
        Listen();
        if (scenes is not null && settings.DebugMode) scenes.SceneLoaded += OnSceneLoaded;
    }

    /// <summary>What the child owns now. Setting it, even to the same one, lets everybody read it anew.</summary>
    public Inventory Inventory
    {
        get => inventory;
        set
        {
            inventory.ItemAmounted -= OnItemAmounted;
            inventory.ItemSelected -= itemSelected.Raise;
            inventory.ItemRemoved -= itemRemoved.Raise;
            inventoryUnset.Raise(inventory);
            inventory = value;
            Listen();
            inventorySet.Raise(value);
        }
    }

    public event Action<Inventory> InventorySet { add => inventorySet.Add(value); remove => inventorySet.Remove(value); }

    public event Action<Inventory> InventoryUnset { add => inventoryUnset.Add(value); remove => inventoryUnset.Remove(value); }

    /// <summary>In a transaction it is told at the end; the inventory itself has changed by then.</summary>
    public event Action<ItemChange> ItemAmounted { add => itemAmounted.Add(value); remove => itemAmounted.Remove(value); }

    public event Action<ItemChange> ItemSelected { add => itemSelected.Add(value); remove => itemSelected.Remove(value); }

    public event Action<ItemChange> ItemRemoved { add => itemRemoved.Add(value); remove => itemRemoved.Remove(value); }

    /// <summary>From now on changes of amounts are kept back. One that was open is forgotten.</summary>
    public void BeginTransaction() => transaction = [];

    /// <summary>Tells of all changes that were kept back, in their order.</summary>
    public void EndTransaction()
    {
        var changes = transaction ?? [];
        transaction = null;
        foreach (var change in changes) itemAmounted.Raise(change);
    }

    /// <summary>
    /// How many the child sees. What flies to its place does not count before it is there; what flies away counts until it sets
    /// off.
    /// </summary>
    public int GetSeenAmount(Item item) => Math.Max(inventory.Count(item) - onTheWay.GetValueOrDefault(item), 0);

    /// <summary>So many come to the child and are not seen yet; below 0, so many go and are still seen.</summary>
    public ExpectedItems Expect(Item item, int amount) =>
        new(amount, change => onTheWay[item] = onTheWay.GetValueOrDefault(item) + change);

    public void Dispose()
    {
        if (scenes is not null) scenes.SceneLoaded -= OnSceneLoaded;
    }

    private Inventory Take(Inventory from) => settings.SaveDuringPlay ? from : from.Copy();

    private void Listen()
    {
        inventory.ItemAmounted += OnItemAmounted;
        inventory.ItemSelected += itemSelected.Raise;
        inventory.ItemRemoved += itemRemoved.Raise;
    }

    private void OnItemAmounted(ItemChange change)
    {
        // Who comes later reads the inventory itself.
        if (itemAmounted.Count == 0) return;
        if (transaction is not null) transaction.Add(change);
        else itemAmounted.Raise(change);
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (settings.DebugSceneMappings.TryGetValue(scene.Name, out var mapped)) Inventory = Take(mapped);
    }
}
