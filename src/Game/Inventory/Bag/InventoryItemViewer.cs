namespace Pawnhollow;

/// <summary>The large view of the selected item beside the bag, with a viewer for each item type.</summary>
public sealed class InventoryItemViewer : Group
{
    private readonly InventoryItemTypeViewer[] itemTypeViewers;

    public InventoryItemViewer(params InventoryItemTypeViewer[] viewers) : base("Viewer")
    {
        itemTypeViewers = viewers;
        foreach (var viewer in viewers)
        {
            Add(viewer);
            viewer.GameObject.Active = false;
        }
    }

    /// <summary>The item type whose viewer is shown.</summary>
    public ItemType? CurrentItemType
    {
        get;
        set
        {
            field = value;
            foreach (var viewer in itemTypeViewers) viewer.GameObject.Active = viewer.ItemType == value;
        }
    }

    public void SetCurrentItemForType(ItemType itemType, Item? item) => Find(itemType).Item = item;

    public Item? GetCurrentItemForType(ItemType itemType) => Find(itemType).Item;

    private InventoryItemTypeViewer Find(ItemType itemType) => Array.Find(itemTypeViewers, viewer => viewer.ItemType == itemType)
        ?? throw new ArgumentException($"There is no viewer for the item type {itemType.Name}.");
}
