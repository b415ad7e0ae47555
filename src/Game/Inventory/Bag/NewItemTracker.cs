namespace Pawnhollow;

/// <summary>
/// Tracks new items that the player has not looked at. A badge leads to each of them, first on the bag button, then on the tab, then on the
/// slot; each disappears when the player has come that far.
/// </summary>
public sealed class NewItemTracker : IDisposable
{
    private readonly InventorySystem inventorySystem;
    private readonly IReadOnlyCollection<ItemType> kinds;
    private readonly HashSet<Item> known = [];
    private readonly Dictionary<Item, BadgeLevel> badges = [];

    /// <param name="kinds">The item types that get badges. Others, such as outfits and coins, are shown when the player gets them.</param>
    public NewItemTracker(InventorySystem inventorySystem, IReadOnlyCollection<ItemType> kinds)
    {
        (this.inventorySystem, this.kinds) = (inventorySystem, kinds);
        inventorySystem.InventorySet += MarkAllKnown;
        inventorySystem.ItemAmounted += OnItemAmounted;
        MarkAllKnown(inventorySystem.Inventory);
    }

    /// <summary>Where the badge of an item is still shown: only on its slot, also on the tab, or also on the bag button.</summary>
    private enum BadgeLevel
    {
        OnPlace,
        OnTab,
        OnBag,
    }

    /// <summary>Whether an item has arrived since the bag was last opened. Items that are still flying do not count.</summary>
    public bool IsOnBag => badges.Any(badge => badge.Value == BadgeLevel.OnBag && inventorySystem.GetDisplayedAmount(badge.Key) > 0);

    public bool IsOnTab(ItemType page) => badges.Any(badge => badge.Value >= BadgeLevel.OnTab && badge.Key.ItemType == page);

    public bool IsOnPlace(Item item) => badges.ContainsKey(item);

    /// <summary>Called when the bag opens: removes the badge from the bag button.</summary>
    public void OnBagOpened() => LowerBadges(BadgeLevel.OnTab, _ => true);

    /// <summary>Called when a page is shown: removes the badge from its tab.</summary>
    public void OnPageShown(ItemType page) => LowerBadges(BadgeLevel.OnPlace, item => item.ItemType == page);

    /// <summary>Called when the item is selected: removes its last badge.</summary>
    public void RemoveLast(Item item) => badges.Remove(item);

    public void Dispose()
    {
        inventorySystem.InventorySet -= MarkAllKnown;
        inventorySystem.ItemAmounted -= OnItemAmounted;
    }

    private void LowerBadges(BadgeLevel to, Predicate<Item> matches)
    {
        foreach (var (item, badge) in badges)
        {
            if (badge > to && matches(item)) badges[item] = to;
        }
    }

    /// <summary>Treats all items of a loaded inventory as known.</summary>
    private void MarkAllKnown(Inventory inventory)
    {
        badges.Clear();
        known.Clear();
        known.UnionWith(inventory.Layers.SelectMany(layer => layer.InventoryItems).Where(entry => entry.Amount > 0).Select(entry => entry.Item));
    }

    private void OnItemAmounted(ItemChange change)
    {
        if (change.Amount <= 0) badges.Remove(change.Item);
        else if (known.Add(change.Item) && kinds.Contains(change.Item.ItemType)) badges[change.Item] = BadgeLevel.OnBag;
    }
}
