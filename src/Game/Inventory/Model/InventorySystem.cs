namespace Pawnhollow;

/// <summary>
/// The way to what the child owns. It plays with a copy of the inventory with which everybody begins, tells of every change,
/// and knows which things are still flying to their place on the screen.
/// </summary>
public sealed class InventorySystem : IDisposable
{
    private readonly InventorySystemSettings settings;
    private readonly SceneList? scenes;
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
            inventory.ItemSelected -= OnItemSelected;
            inventory.ItemRemoved -= OnItemRemoved;
            InventoryUnset.Raise(inventory);
            inventory = value;
            Listen();
            InventorySet.Raise(value);
        }
    }

    /// <summary>Where it comes from.</summary>
    public ItemLedger ItemLedger { get; } = new();

    public event Action<Inventory>? InventorySet;

    public event Action<Inventory>? InventoryUnset;

    /// <summary>In a transaction it is told at the end; the inventory itself has changed by then.</summary>
    public event Action<ItemChange>? ItemAmounted;

    public event Action<ItemChange>? ItemSelected;

    public event Action<ItemChange>? ItemRemoved;

    /// <summary>From now on changes of amounts are kept back. One that was open is forgotten.</summary>
    public void BeginTransaction() => transaction = [];

    /// <summary>Tells of all changes that were kept back, in their order.</summary>
    public void EndTransaction()
    {
        var changes = transaction ?? [];
        transaction = null;
        foreach (var change in changes) ItemAmounted.Raise(change);
    }

    /// <summary>
    /// How many the child sees. What flies to its place does not count before it is there; what flies away counts until it sets
    /// off.
    /// </summary>
    public int GetDisplayedAmount(Item item) => Math.Max(inventory.Count(item) - onTheWay.GetValueOrDefault(item), 0);

    /// <summary>So many come to the child and are not seen yet; below 0, so many go and are still seen.</summary>
    public InFlightItems DeferDisplay(Item item, int amount) =>
        new(amount, change => onTheWay[item] = onTheWay.GetValueOrDefault(item) + change);

    public void Dispose()
    {
        if (scenes is not null) scenes.SceneLoaded -= OnSceneLoaded;
    }

    private Inventory Take(Inventory from) => settings.SaveDuringPlay ? from : from.Copy();

    private void Listen()
    {
        inventory.ItemAmounted += OnItemAmounted;
        inventory.ItemSelected += OnItemSelected;
        inventory.ItemRemoved += OnItemRemoved;
    }

    private void OnItemAmounted(ItemChange change)
    {
        // Who comes later reads the inventory itself.
        if (ItemAmounted is null) return;
        if (transaction is not null) transaction.Add(change);
        else ItemAmounted.Raise(change);
    }

    private void OnItemSelected(ItemChange change) => ItemSelected.Raise(change);

    private void OnItemRemoved(ItemChange change) => ItemRemoved.Raise(change);

    private void OnSceneLoaded(Scene scene)
    {
        if (settings.DebugSceneMappings.TryGetValue(scene.Name, out var mapped)) Inventory = Take(mapped);
    }
}
