namespace Pawnhollow;

/// <summary>The record of all that a child owns.</summary>
[Stored("InventorySaveData")]
public sealed class InventorySaveData : SaveData
{
    [Stored("items")] public List<InventoryItemSaveData> Items { get; set; } = [];
}
