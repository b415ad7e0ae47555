namespace Pawnhollow;

/// <summary>
/// New clothes fly into the bag, which opens to show them. There they can't wait to be worn. In a shop the child goes on looking at the
/// other things.
/// </summary>
public sealed class BoardPieceItemOutfitAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly InventoryMenuView inventoryMenu = null!;
    [Inject] private readonly Screens screens = null!;

    public override async Task PickUp(Flight flight)
    {
        await base.PickUp(flight);
        if (screens.Open.Count > 0) return;
        var shown = screens.Show(inventoryMenu);
        await inventoryMenu.Run(() => Offer(flight.Item));
        await shown;
    }

    private async Task Offer(Item item)
    {
        inventoryMenu.Interactable = false;
        try
        {
            inventoryMenu.InventoryView.Select(item.ItemType);
            var page = inventoryMenu.InventoryView.SelectedLayer;
            if (page.GetSlot(item) is not { } slot) return;
            await Seconds(1);
            await Tween(0.85, Ease.QuadOut, t => slot.Eager = t);
            await Seconds(0.2);
            page.Selected = slot;
            await Tween(0.5, Ease.BounceOut, t => slot.Eager = 1 - t);
            await Seconds(1);
        }
        finally
        {
            inventoryMenu.Interactable = true;
        }
    }
}
