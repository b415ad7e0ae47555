namespace Pawnhollow;

/// <summary>
/// The things that have come into the bag and were not looked at. A bud leads to each of them: on the bag, on the tab of its page, and
/// on its place. It blooms away when the child has come so far.
/// </summary>
public sealed class NewItemTracker : IDisposable
{
    private readonly InventorySystem inventorySystem;
    private readonly IReadOnlyCollection<ItemType> kinds;
    private readonly HashSet<Item> known = [];
    private readonly Dictionary<Item, Bud> buds = [];

    /// <param name="inventorySystem">What the child has.</param>
    /// <param name="kinds">Of which something new is told. Clothes, friends and coins show themselves.</param>
    public NewItemTracker(InventorySystem inventorySystem, IReadOnlyCollection<ItemType> kinds)
    {
        (this.inventorySystem, this.kinds) = (inventorySystem, kinds);
        inventorySystem.InventorySet += Know;
        inventorySystem.ItemAmounted += Notice;
        Know(inventorySystem.Inventory);
    }

    /// <summary>How far a child still has to go to it.</summary>
    private enum Bud
    {
        OnPlace,
        OnTab,
        OnBag,
    }

    /// <summary>Whether there is something in the bag for which it was not opened yet. What still flies there is not.</summary>
    public bool IsOnBag => buds.Any(bud => bud.Value == Bud.OnBag && inventorySystem.GetDisplayedAmount(bud.Key) > 0);

    public bool IsOnTab(ItemType page) => buds.Any(bud => bud.Value >= Bud.OnTab && bud.Key.ItemType == page);

    public bool IsOnPlace(Item item) => buds.ContainsKey(item);

    /// <summary>The child has opened the bag.</summary>
    public void Open() => Lower(Bud.OnTab, _ => true);

    /// <summary>The child sees this page.</summary>
    public void Turn(ItemType page) => Lower(Bud.OnPlace, item => item.ItemType == page);

    /// <summary>The child has looked at it.</summary>
    public void Look(Item item) => buds.Remove(item);

    public void Dispose()
    {
        inventorySystem.InventorySet -= Know;
        inventorySystem.ItemAmounted -= Notice;
    }

    private void Lower(Bud to, Predicate<Item> isMeant)
    {
        foreach (var (item, bud) in buds)
        {
            if (bud > to && isMeant(item)) buds[item] = to;
        }
    }

    /// <summary>What was saved is not new.</summary>
    private void Know(Inventory inventory)
    {
        buds.Clear();
        known.Clear();
        known.UnionWith(inventory.Layers.SelectMany(layer => layer.InventoryItems).Where(entry => entry.Amount > 0).Select(entry => entry.Item));
    }

    private void Notice(ItemChange change)
    {
        if (change.Amount <= 0) buds.Remove(change.Item);
        else if (known.Add(change.Item) && kinds.Contains(change.Item.ItemType)) buds[change.Item] = Bud.OnBag;
    }
}
