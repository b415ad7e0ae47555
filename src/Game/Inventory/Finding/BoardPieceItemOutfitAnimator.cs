using System.Numerics;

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
        _ = slot.Shake(seconds: 1);
        await Grow(slot, 1, 1.15f, 0.6, Ease.Linear);
        await Grow(slot, 1.15f, 1.35f, 0.25, Ease.BackOut);
        await RealSeconds(0.2);
        page.Selected = slot;
        await Grow(slot, 1.35f, 1, 0.5, Ease.BounceOut);
        await RealSeconds(1);
    }

    private static async Task Grow(InventorySlotView slot, float from, float to, double seconds, Ease ease) =>
        await RealTween(seconds, ease, t => slot.Thing.Scale = new Vector2(from + (to - from) * t));
}
