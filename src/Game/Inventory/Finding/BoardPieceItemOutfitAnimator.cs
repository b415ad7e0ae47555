namespace Pawnhollow;

/// <summary>
/// New clothes fly into the bag, which opens to show them. There they can't wait to be worn. In a shop the child goes on looking at the
/// other things.
/// </summary>
public sealed class BoardPieceItemOutfitAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly InventoryMenuView inventoryMenu = null!;
    [Inject(Optional = true)] private readonly ShopMenuView? shop = null;

    public override async Task PickUp(Flight flight)
    {
        await base.PickUp(flight);
        if (shop is { Visible: true }) return;
        inventoryMenu.Open();
        inventoryMenu.Interactable = false;
        try
        {
            inventoryMenu.InventoryView.Select(flight.Item.ItemType);
            var page = inventoryMenu.InventoryView.SelectedLayer;
            if (page.GetSlot(flight.Item) is { } slot) await Offer(page, slot);
        }
        finally
        {
            inventoryMenu.Interactable = true;
        }
    }

    private async Task Offer(InventoryLayerView page, InventorySlotView slot)
    {
        await RealSeconds(1);
        await RealTween(0.85, Ease.QuadOut, t => slot.Eager = t);
        await RealSeconds(0.2);
        page.Selected = slot;
        await RealTween(0.5, Ease.BounceOut, t => slot.Eager = 1 - t);
        await RealSeconds(1);
    }
}
