namespace Pawnhollow.Shelf;

/// <summary>Shorter ways to the places of an inventory, for games in which the child lays out its things by itself.</summary>
public static class InventoryExtensions
{
    extension(Inventory inventory)
    {
        public bool ContainsLayer(string name) => inventory.Layers.Any(layer => layer.Name == name);

        /// <summary>Whether any layer has a place for the item.</summary>
        public bool ContainsLayer(Item item) => inventory.Layers.Any(layer => layer.ContainsItem(item));

        /// <summary>The layer that has a place for the item.</summary>
        public InventoryLayer GetLayer(Item item) => inventory.Layers.FirstOrDefault(layer => layer.ContainsItem(item))
            ?? throw new InvalidOperationException($"No layers support {item.ItemType.Name} type for item {item.Name}");

        /// <summary>The first place of the item; none where it has no place.</summary>
        public InventoryItem? GetInventoryItem(Item item) =>
            inventory.Layers.Select(layer => layer.GetInventoryItem(item)).FirstOrDefault(entry => entry is not null);

        /// <inheritdoc cref="InventoryLayer.AddItem(Item, Slot, int)"/>
        public void AddItem(Item item, Slot slot, int amount) => inventory.GetLayer(item.ItemType).AddItem(item, slot, amount);

        /// <inheritdoc cref="InventoryLayer.RemoveItem(Item, Slot, int)"/>
        public void RemoveItem(Item item, Slot slot, int amount) => inventory.GetLayer(item.ItemType).RemoveItem(item, slot, amount);

        /// <inheritdoc cref="InventoryLayer.SelectItem"/>
        public void SelectItem(Item item, Slot slot) => inventory.GetLayer(item.ItemType).SelectItem(slot);

        /// <summary>Forgets all that lies in a layer. No listener is told.</summary>
        public void ClearLayer(ItemType itemType) => inventory.GetLayer(itemType).Clear();

        /// <inheritdoc cref="ClearLayer(Inventory, ItemType)"/>
        public void ClearLayer(string name) => inventory.GetLayer(name).Clear();
    }

    extension(InventoryItem entry)
    {
        public bool OverlapsSlots(IEnumerable<Slot> slots) => slots.Any(entry.OverlapsSlot);

        /// <summary>The same for a shape that lies somewhere.</summary>
        public bool OverlapsSlots(Slot pivot, IEnumerable<Slot> offsets) => offsets.Any(offset => entry.OverlapsSlot(pivot + offset));
    }
}
