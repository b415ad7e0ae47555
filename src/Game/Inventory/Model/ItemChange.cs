namespace Pawnhollow;

/// <summary>A change of an item, with its slot and its new amount.</summary>
public readonly record struct ItemChange(Inventory Inventory, Item Item, Slot Slot, int Amount);
