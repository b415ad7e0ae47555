namespace Pawnhollow;

/// <summary>Save data of one inventory slot. <paramref name="Item"/> is the name of the item.</summary>
public readonly record struct InventoryItemSaveData(
    [property: Stored("item")] string Item,
    [property: Stored("amount")] int Amount,
    [property: Stored("position")] Slot Position,
    [property: Stored("selected")] bool Selected);
