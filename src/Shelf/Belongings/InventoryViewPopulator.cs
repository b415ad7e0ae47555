namespace Pawnhollow.Shelf;

/// <summary>Fills pages of a bag once with what the child has. Unlike those of its own bag they don't follow what it finds later.</summary>
public sealed class InventoryViewPopulator(params IReadOnlyList<InventoryLayerView> pages) : Component
{
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public void RefreshInventoryView(Inventory inventory)
    {
        foreach (var page in pages.Where(page => inventory.ContainsLayer(page.ItemType))) page.Refresh(inventory.GetLayer(page.ItemType), next: null);
    }

    protected override void OnStarted() => RefreshInventoryView(inventorySystem.Inventory);
}
