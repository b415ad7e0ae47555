namespace Pawnhollow;

/// <summary>Save data of the inventory.</summary>
[Stored("InventorySaveData")]
public sealed class InventorySaveData : SaveData
{
    [Stored("items")] public List<InventoryItemSaveData> Items { get; set; } = [];

    /// <summary>Sources of the items.</summary>
    [Stored("deals")] public List<LedgerEntry> Deals { get; set; } = [];
}
