namespace Pawnhollow.Shelf;

/// <summary>
/// Fills inventory pages once at the start. Unlike the player's inventory view, they don't update when items are added later.
/// </summary>
public sealed class InventoryViewPopulator(params IReadOnlyList<InventoryLayerView> pages) : Component
{
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public void RefreshInventoryView(Inventory inventory)
    {
        foreach (var page in pages.Where(page => inventory.ContainsLayer(page.ItemType))) page.Refresh(inventory.GetLayer(page.ItemType), next: null);
    }

    protected override void OnStarted() => RefreshInventoryView(inventorySystem.Inventory);
}
