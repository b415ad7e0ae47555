namespace Pawnhollow;

/// <summary>An item in its slot of the inventory, with the amount.</summary>
public sealed class InventoryItem(Item item, Slot position, int amount)
{
    public string Name => Item.Name;

    public Item Item { get; } = item;

    public Slot Position { get; set; } = position;

    public int Amount { get; set; } = amount;

    public bool Selected { get; set; }

    /// <summary>Whether the shape of the item covers the slot. An item without a shape covers none.</summary>
    public bool OverlapsSlot(Slot slot)
    {
        foreach (var offset in Item.Slots)
        {
            if (Position + offset == slot) return true;
        }
        return false;
    }
}
