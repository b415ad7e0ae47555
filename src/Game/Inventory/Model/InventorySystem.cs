namespace Pawnhollow;

/// <summary>
/// Gives access to the player's inventory, forwards its events, and knows which items are still flying to their place on the screen. Works
/// on a copy of the initial inventory by default.
/// </summary>
public sealed class InventorySystem : IDisposable
{
    private readonly InventorySystemSettings settings;
    private readonly SceneList? scenes;
    private readonly Dictionary<Item, int> inFlight = [];
    private Inventory inventory;
    private List<ItemChange>? transaction;

    public InventorySystem(InventorySystemSettings settings, SceneList? scenes = null)
    {
        this.settings = settings;
        this.scenes = scenes;
        inventory = CopyUnlessSaved(settings.InventoryOnAwake);
        Subscribe();
        if (scenes is not null && settings.DebugMode) scenes.SceneLoaded += OnSceneLoaded;
    }

    /// <summary>The current inventory. Setting it, even to the same object, makes all listeners read it again.</summary>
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
            Subscribe();
            InventorySet.Raise(value);
        }
    }

    /// <summary>Records which source gave or took which items.</summary>
    public ItemLedger ItemLedger { get; } = new();

    public event Action<Inventory>? InventorySet;

    public event Action<Inventory>? InventoryUnset;

    /// <summary>
    /// Raised when an amount changes. During a transaction it is delayed until the end, when the inventory has changed already.
    /// </summary>
    public event Action<ItemChange>? ItemAmounted;

    public event Action<ItemChange>? ItemSelected;

    public event Action<ItemChange>? ItemRemoved;

    /// <summary>
    /// Delays <see cref="ItemAmounted"/> until <see cref="EndTransaction"/>. Discards the delayed events of an open transaction.
    /// </summary>
    public void BeginTransaction() => transaction = [];

    /// <summary>Raises the delayed events in their order.</summary>
    public void EndTransaction()
    {
        var changes = transaction ?? [];
        transaction = null;
        foreach (var change in changes) ItemAmounted.Raise(change);
    }

    /// <summary>How many more copies of the item the player can buy.</summary>
    public int GetSalesLeft(Item item)
    {
        if (!item.IsSoldOnce) return inventory.GetRoomFor(item);
        return ItemLedger.HasGiven(item) ? 0 : 1;
    }

    /// <summary>The amount that counters show. Incoming items count when they arrive; outgoing ones count until they take off.</summary>
    public int GetDisplayedAmount(Item item) => Math.Max(inventory.Count(item) - inFlight.GetValueOrDefault(item), 0);

    /// <summary>
    /// Excludes incoming items from the displayed amount until they arrive. With a negative amount, includes outgoing items until they take
    /// off.
    /// </summary>
    public InFlightItems DeferDisplay(Item item, int amount) =>
        new(amount, change => inFlight[item] = inFlight.GetValueOrDefault(item) + change);

    public void Dispose()
    {
        if (scenes is not null) scenes.SceneLoaded -= OnSceneLoaded;
    }

    private Inventory CopyUnlessSaved(Inventory from) => settings.SaveDuringPlay ? from : from.Copy();

    private void Subscribe()
    {
        inventory.ItemAmounted += OnItemAmounted;
        inventory.ItemSelected += OnItemSelected;
        inventory.ItemRemoved += OnItemRemoved;
    }

    private void OnItemAmounted(ItemChange change)
    {
        // Without listeners there is nothing to delay: a later one reads the inventory itself.
        if (ItemAmounted is null) return;
        if (transaction is not null) transaction.Add(change);
        else ItemAmounted.Raise(change);
    }

    private void OnItemSelected(ItemChange change) => ItemSelected.Raise(change);

    private void OnItemRemoved(ItemChange change) => ItemRemoved.Raise(change);

    private void OnSceneLoaded(Scene scene)
    {
        if (settings.DebugSceneMappings.TryGetValue(scene.Name, out var mapped)) Inventory = CopyUnlessSaved(mapped);
    }
}
