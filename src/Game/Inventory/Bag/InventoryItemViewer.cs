namespace Pawnhollow;

/// <summary>The large picture beside the bag. Each kind of items is shown in its own way.</summary>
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

    /// <summary>The kind whose viewer is seen.</summary>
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
        ?? throw new ArgumentException($"no viewer found for itemType {itemType.Name}");
}
