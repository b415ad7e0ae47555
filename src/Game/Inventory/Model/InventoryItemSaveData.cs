namespace Pawnhollow;

/// <summary>An item in its place, by the name of the item.</summary>
public readonly record struct InventoryItemSaveData(
    [property: Stored("item")] string Item,
    [property: Stored("amount")] int Amount,
    [property: Stored("position")] Slot Position,
    [property: Stored("selected")] bool Selected);
