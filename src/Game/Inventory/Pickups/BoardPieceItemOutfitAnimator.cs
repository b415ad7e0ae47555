namespace Pawnhollow;

/// <summary>
/// Animates a new outfit into the bag, then opens the bag and puts the outfit on. If another screen is open, such as a shop, waits until
/// all are closed and shows only the latest outfit.
/// </summary>
public sealed class BoardPieceItemOutfitAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly InventoryMenuView inventoryMenu = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly BoardPieceOutfitterSystem outfits = null!;
    [Inject] private readonly ProfileStatusManager progress = null!;

    /// <summary>The outfit to show when all screens are closed.</summary>
    private Item? waiting;

    public override async Task PickUp(ItemFlight itemFlight)
    {
        // Save it as worn at once. If the game ends before the bag shows it, nothing would tell the player that it is there.
        progress.Change(status => status.CurrentOutfit = itemFlight.Item.Name);
        await base.PickUp(itemFlight);
        if (screens.Open.Count == 0) await Show(itemFlight.Item);
        else
        {
            // Don't wait here: the trade waits for this method, and the shop can't be closed before the trade ends.
            if (waiting is null) _ = Run(ShowLater);
            waiting = itemFlight.Item;
        }
    }

    private async Task ShowLater()
    {
        await Until(() => screens.Open.Count == 0);
        var item = waiting!;
        waiting = null;
        // The player may have put it on in the bag meanwhile.
        if (outfits.Outfit != item) await Show(item);
    }

    private async Task Show(Item item)
    {
        var shown = screens.Show(inventoryMenu);
        await inventoryMenu.Run(() => PutOn(item));
        await shown;
    }

    private async Task PutOn(Item item)
    {
        inventoryMenu.Interactable = false;
        try
        {
            inventoryMenu.InventoryView.Select(item.ItemType);
            var page = inventoryMenu.InventoryView.SelectedLayer;
            if (page.GetSlot(item) is not { } slot) return;
            await Seconds(1);
            await Tween(0.85, Ease.QuadOut, t => slot.Emphasis = t);
            await Seconds(0.2);
            page.Selected = slot;
            await Tween(0.5, Ease.BounceOut, t => slot.Emphasis = 1 - t);
            await Seconds(1);
        }
        finally
        {
            inventoryMenu.Interactable = true;
        }
    }
}
