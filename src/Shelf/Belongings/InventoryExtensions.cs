namespace Pawnhollow.Shelf;

/// <summary>Shortcuts to the slots of an inventory, for games in which the player arranges items.</summary>
public static class InventoryExtensions
{
    extension(Inventory inventory)
    {
        public bool ContainsLayer(string name) => inventory.Layers.Any(layer => layer.Name == name);

        /// <summary>Whether any layer has a slot for the item, even with an amount of 0.</summary>
        public bool ContainsLayer(Item item) => inventory.Layers.Any(layer => layer.ContainsItem(item));

        /// <summary>Returns the layer that has a slot for the item. Throws if there is none.</summary>
        public InventoryLayer GetLayer(Item item) => inventory.Layers.FirstOrDefault(layer => layer.ContainsItem(item))
            ?? throw new InvalidOperationException($"No layers support {item.ItemType.Name} type for item {item.Name}");

        /// <summary>Returns the first entry of the item, or null.</summary>
        public InventoryItem? GetInventoryItem(Item item) =>
            inventory.Layers.Select(layer => layer.GetInventoryItem(item)).FirstOrDefault(entry => entry is not null);

        /// <summary>Returns the item in a slot of the layer for <paramref name="itemType"/>, or null.</summary>
        public Item? GetItem(ItemType itemType, Slot slot) => inventory.GetLayer(itemType).GetInventoryItem(slot)?.Item;

        /// <summary>Returns the item with this name if it has a slot, otherwise null.</summary>
        public Item? GetItem(string name) => inventory.Layers.SelectMany(layer => layer.Items).FirstOrDefault(item => item.Name == name);

        /// <summary>Returns the first slot of the item, or <see cref="Slot.NotFound"/>.</summary>
        public Slot GetItemSlot(Item item) => inventory.GetInventoryItem(item)?.Position ?? Slot.NotFound;

        /// <inheritdoc cref="InventoryLayer.SetItem"/>
        public void InitializeItem(Item item, Slot slot, int amount) => inventory.GetLayer(item.ItemType).SetItem(item, slot, amount);

        /// <inheritdoc cref="InventoryLayer.AddItem(Item, Slot, int)"/>
        public void AddItem(Item item, Slot slot, int amount) => inventory.GetLayer(item.ItemType).AddItem(item, slot, amount);

        /// <inheritdoc cref="InventoryLayer.RemoveItem(Item, Slot, int)"/>
        public void RemoveItem(Item item, Slot slot, int amount) => inventory.GetLayer(item.ItemType).RemoveItem(item, slot, amount);

        /// <inheritdoc cref="InventoryLayer.DestroyItem"/>
        public void DestroyItem(Item item) => inventory.GetLayer(item.ItemType).DestroyItem(item);

        /// <inheritdoc cref="InventoryLayer.SelectItem"/>
        public void SelectItem(Item item, Slot slot) => inventory.GetLayer(item.ItemType).SelectItem(slot);

        /// <summary>Clears a layer without raising events.</summary>
        public void ClearLayer(ItemType itemType) => inventory.GetLayer(itemType).Clear();

        /// <inheritdoc cref="ClearLayer(Inventory, ItemType)"/>
        public void ClearLayer(string name) => inventory.GetLayer(name).Clear();
    }

    extension(InventoryLayer layer)
    {
        /// <summary>Removes items from the entry at this index of <see cref="InventoryLayer.InventoryItems"/>.</summary>
        public void RemoveInventoryItem(int index, int amount)
        {
            var entry = layer.GetInventoryItem(index);
            layer.RemoveItem(entry.Item, entry.Position, amount);
        }
    }

    extension(InventoryItem entry)
    {
        public bool OverlapsSlots(IEnumerable<Slot> slots) => slots.Any(entry.OverlapsSlot);

        /// <summary>Whether the entry overlaps a shape, given as offsets from <paramref name="pivot"/>.</summary>
        public bool OverlapsSlots(Slot pivot, IEnumerable<Slot> offsets) => offsets.Any(offset => entry.OverlapsSlot(pivot + offset));

        /// <summary>Sets the flag of each offset that the entry overlaps. Other flags stay, so that several entries can be combined.</summary>
        public void ComputeOverlappingSlots(Slot pivot, IReadOnlyList<Slot> offsets, IList<bool> flags)
        {
            if (offsets.Count != flags.Count) throw new ArgumentException("slots and overlapping must have same number of elements");
            for (var i = 0; i < offsets.Count; i++) flags[i] |= entry.OverlapsSlot(pivot + offsets[i]);
        }
    }
}
