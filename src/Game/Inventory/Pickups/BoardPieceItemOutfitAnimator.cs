namespace Pawnhollow;

/// <summary>
/// New clothes fly into the bag, which opens to show them, and the child wears them. Where it is still busy, as in a shop, the bag opens
/// when it has left, for what came last.
/// </summary>
public sealed class BoardPieceItemOutfitAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly InventoryMenuView inventoryMenu = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly BoardPieceOutfitterSystem outfits = null!;

    /// <summary>What the child will wear when nothing lies over the game any more.</summary>
    private Item? waiting;

    public override async Task PickUp(ItemFlight itemFlight)
    {
        await base.PickUp(itemFlight);
        if (screens.Open.Count == 0) await Show(itemFlight.Item);
        else
        {
            // The shop can't be left before its trade ends, so the trade does not wait for that.
            if (waiting is null) _ = Run(ShowLater);
            waiting = itemFlight.Item;
        }
    }

    private async Task ShowLater()
    {
        await Until(() => screens.Open.Count == 0);
        var item = waiting!;
        waiting = null;
        // It may have been tried on in the bag meanwhile.
        if (outfits.Outfit != item) await Show(item);
    }

    private async Task Show(Item item)
    {
        var shown = screens.Show(inventoryMenu);
        await inventoryMenu.Run(() => Offer(item));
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
