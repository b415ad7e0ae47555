namespace Pawnhollow;

/// <summary>The record of all that a child owns.</summary>
[Stored("InventorySaveData")]
public sealed class InventorySaveData : SaveData
{
    [Stored("items")] public List<InventoryItemSaveData> Items { get; set; } = [];

    /// <summary>Where that comes from. Old records don't tell it, or not of everything.</summary>
    [Stored("deals")] public List<LedgerEntry> Deals { get; set; } = [];
}
