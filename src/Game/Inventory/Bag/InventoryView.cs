namespace Pawnhollow;

/// <summary>The open bag: a page with a tab for each kind of items. It follows the inventory.</summary>
public sealed class InventoryView : Group
{
    private readonly List<InventoryLayerView> layers;
    private readonly HashSet<ItemType> changed = [];
    private readonly TabView tabView = new();
    private readonly Dictionary<ItemType, NewItemBadge> signs = [];

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject] private readonly NewItemTracker tracker = null!;

    /// <param name="itemTypes">The kinds that have a page, from left to right. Others the bag does not show.</param>
    public InventoryView(params IEnumerable<ItemType> itemTypes) : base("Bag")
    {
        layers = [.. itemTypes.Select(itemType => new InventoryLayerView(itemType))];
        // A touch between two tabs means the bag, not what lies behind it.
        this.With(new TouchArea());
        Add(tabView);
        foreach (var layer in layers)
        {
            tabView.Add(layer.ItemType.Name, layer.ItemType.Icon!, layer);
            // Its picture is larger than a sign.
            var tab = tabView.Tabs[^1];
            tab.Icon = tab.OffIcon = null;
            tab.Add(new Image(layer.ItemType.Icon!) { KeepsShape = true }.Sized(84, 62).At(Anchor.Middle, 0, 4));
            tab.Add(signs[layer.ItemType] = new NewItemBadge().At(Anchor.TopRight, -10, -14));
            layer.SlotSelected += chosen => SlotSelected.Raise(chosen);
        }
        tabView.Changed += _ => LayerSelected.Raise(SelectedLayer.ItemType);
    }

    public IReadOnlyList<InventoryLayerView> Layers => layers;

    public InventoryLayerView SelectedLayer => layers[tabView.Chosen];

    /// <summary>Something else was chosen on a page, or nothing any more.</summary>
    public event Action<InventoryLayerView>? SlotSelected;

    public event Action<ItemType>? LayerSelected;

    public InventoryLayerView GetLayer(ItemType itemType) => layers.Find(layer => layer.ItemType == itemType)
        ?? throw new InvalidOperationException($"No layers support {itemType.Name} type");

    /// <summary>Turns to the page of a kind of items.</summary>
    public void Select(ItemType itemType) => tabView.Chosen = layers.IndexOf(GetLayer(itemType));

    /// <summary>Lays out the page that is seen, if anything on it has changed. The others can wait until the child turns to them.</summary>
    public void Refresh()
    {
        var layer = SelectedLayer;
        if (!changed.Remove(layer.ItemType) || !inventorySystem.Inventory.ContainsLayer(layer.ItemType)) return;
        var owned = inventorySystem.Inventory.GetLayer(layer.ItemType);
        var missing = itemDatabase.Items.Where(item => owned.Supports(item) && owned.GetItemAmount(item) <= 0);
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
        foreach (var (page, badge) in signs) badge.Shown = tracker.IsOnTab(page);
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
