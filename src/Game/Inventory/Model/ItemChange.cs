namespace Pawnhollow;

/// <summary>What happened to an item: where it lies, and how many there are now.</summary>
public readonly record struct ItemChange(Inventory Inventory, Item Item, Slot Slot, int Amount);
