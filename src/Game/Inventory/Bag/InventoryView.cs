namespace Pawnhollow;

/// <summary>The pages of the bag, with a tab for each item type. Follows the inventory.</summary>
public sealed class InventoryView : Group
{
    private readonly List<InventoryLayerView> layers;
    private readonly HashSet<ItemType> changed = [];
    private readonly TabView tabView = new();
    private readonly Dictionary<ItemType, NewItemBadge> badges = [];

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject] private readonly NewItemTracker tracker = null!;

    /// <param name="itemTypes">The item types with a page, from left to right. The bag does not show other types.</param>
    public InventoryView(params IEnumerable<ItemType> itemTypes) : base("Bag")
    {
        layers = [.. itemTypes.Select(itemType => new InventoryLayerView(itemType))];
        // Catch taps between two tabs, which would otherwise reach what is behind the bag.
        this.With(new TouchArea());
        Add(tabView);
        foreach (var layer in layers)
        {
            tabView.Add(layer.ItemType.Name, layer.ItemType.Icon!, layer);
            // Replace the icon of the tab, which would be too small for this picture.
            var tab = tabView.Tabs[^1];
            tab.Icon = tab.OffIcon = null;
            tab.Add(new Image(layer.ItemType.Icon!) { KeepsShape = true }.Sized(84, 62).At(Anchor.Middle, 0, 4));
            tab.Add(badges[layer.ItemType] = new NewItemBadge().At(Anchor.TopRight, -10, -14));
            layer.SlotSelected += chosen => SlotSelected.Raise(chosen);
        }
        tabView.Changed += _ => LayerSelected.Raise(SelectedLayer.ItemType);
    }

    public IReadOnlyList<InventoryLayerView> Layers => layers;

    public InventoryLayerView SelectedLayer => layers[tabView.Chosen];

    /// <summary>Raised when the selection of a page changes, also when it becomes empty.</summary>
    public event Action<InventoryLayerView>? SlotSelected;

    public event Action<ItemType>? LayerSelected;

    public InventoryLayerView GetLayer(ItemType itemType) => layers.Find(layer => layer.ItemType == itemType)
        ?? throw new InvalidOperationException($"No layers support {itemType.Name} type");

    /// <summary>Opens the page of an item type.</summary>
    public void Select(ItemType itemType) => tabView.Chosen = layers.IndexOf(GetLayer(itemType));

    /// <summary>Updates the current page if its items have changed. Other pages are updated when they are opened.</summary>
    public void Refresh()
    {
        var layer = SelectedLayer;
        if (!changed.Remove(layer.ItemType) || !inventorySystem.Inventory.ContainsLayer(layer.ItemType)) return;
        var owned = inventorySystem.Inventory.GetLayer(layer.ItemType);
        // Leave out what the player has paid with, because there is no second one to find.
        var missing = itemDatabase.Items.Where(item => item.UnlockOrder >= 0 && owned.Supports(item) && owned.GetItemAmount(item) <= 0
            && !inventorySystem.ItemLedger.HasGiven(item));
        layer.Refresh(owned, missing.MinBy(item => item.UnlockOrder));
    }

    protected override void OnCreated()
    {
        inventorySystem.InventorySet += ChangeAll;
        inventorySystem.ItemAmounted += Change;
        inventorySystem.ItemRemoved += Change;
        ChangeAll(inventorySystem.Inventory);
    }

    protected override void Update()
    {
        Refresh();
        foreach (var (page, badge) in badges) badge.Shown = tracker.IsOnTab(page);
        foreach (var slot in SelectedLayer.Slots) slot.IsNew = slot.Item is { } item && tracker.IsOnPlace(item);
    }

    protected override void OnDestroyed()
    {
        inventorySystem.InventorySet -= ChangeAll;
        inventorySystem.ItemAmounted -= Change;
        inventorySystem.ItemRemoved -= Change;
    }

    private void Change(ItemChange change) => changed.Add(change.Item.ItemType);

    private void ChangeAll(Inventory inventory) => changed.UnionWith(layers.Select(layer => layer.ItemType));
}
