namespace Pawnhollow;

/// <summary>
/// The player's items of one type, in a grid of slots. A stackable item has one slot with an amount; of other items each copy has its own
/// slot.
/// </summary>
public sealed class InventoryLayer(string name, ItemType itemType, Slot slots)
{
    private readonly List<InventoryItem> entries = [];

    public string Name { get; } = name;

    /// <summary>Inventory and layer name, for error messages.</summary>
    public string FullName => $"{Inventory?.Name}/{Name}";

    public ItemType ItemType { get; } = itemType;

    /// <summary>Size of the grid: columns and rows.</summary>
    public Slot Slots { get; } = slots;

    /// <summary>In the order in which they were added.</summary>
    public IReadOnlyList<InventoryItem> InventoryItems => entries;

    /// <summary>The distinct items, in the order in which the first copy of each was added.</summary>
    public IEnumerable<Item> Items => entries.Select(entry => entry.Item).Distinct();

    internal Inventory? Inventory { get; set; }

    public bool Supports(Item item) => item.ItemType == ItemType;

    /// <summary>Whether the item has a slot, even with an amount of 0.</summary>
    public bool ContainsItem(Item item) => GetInventoryItem(item) is not null;

    public InventoryItem? GetInventoryItem(Item item) => entries.Find(entry => entry.Item == item);

    public InventoryItem? GetInventoryItem(Slot slot) => entries.Find(entry => entry.Position == slot);

    public InventoryItem GetInventoryItem(int index) => index < entries.Count
        ? entries[index]
        : throw new ArgumentException($"Index {index} is out of bounds in layer {FullName}");

    /// <summary>The slots of the item: one if it is stackable, otherwise at most its <see cref="Item.Multiplicity"/>.</summary>
    public IReadOnlyList<InventoryItem> GetInventoryItems(Item item)
    {
        var found = entries.Where(entry => entry.Item == item);
        return [.. item.Stackable ? found.Take(1) : item.Multiplicity >= 1 ? found.Take(item.Multiplicity) : found];
    }

    /// <summary>Number of these items, or -1 if the item has no slot. Items that are stored copy by copy return 0 instead.</summary>
    public int GetItemAmount(Item item) => item.Stackable || item is { Multiplicity: 1, Zeroable: true }
        ? GetInventoryItem(item)?.Amount ?? -1
        : GetInventoryItems(item).Count(entry => entry.Amount > 0);

    /// <summary>
    /// Adds items, or throws if there is no room or the <see cref="Item.Multiplicity"/> would be exceeded. Ignores a non-stackable item
    /// without a multiplicity: the player can never own it.
    /// </summary>
    public void AddItem(Item item, int amount)
    {
        CheckAdded(amount);
        if (item.Stackable) AddToStack(item, amount);
        else if (item.Multiplicity == 1) AddSingle(item, amount);
        else if (item.Multiplicity > 1) AddCopies(item, amount);
    }

    /// <summary>Adds the item to the given slot. A stackable item that has a slot already stays in that one.</summary>
    public void AddItem(Item item, Slot slot, int amount)
    {
        CheckAdded(amount);
        if (item.Stackable)
        {
            var held = GetInventoryItem(item);
            CheckMultiplicity(item, (held?.Amount ?? 0) + amount);
            held ??= CreateInventoryItem(item, slot, 0);
            SetInventoryItemAmount(held, held.Amount + amount);
            return;
        }
        if (amount != 1) throw new ArgumentException($"{FullName}: non-stackable slots are restrained to amount 1 ({item.Name})");
        if (GetInventoryItem(slot) is { } there)
        {
            if (!item.Zeroable)
                throw new ArgumentException($"{FullName}: impossible to add to a non-stackable non-zeroable slot ({item.Name})");
            if (there.Amount != 0)
                throw new ArgumentException($"{FullName}: impossible to add to a non-stackable zeroable slot with amount 1 ({item.Name})");
            SetInventoryItemAmount(there, 1);
            return;
        }
        if (entries.Count(entry => entry.Item == item) + 1 > item.Multiplicity)
            throw new ArgumentException($"{FullName}: impossible to add to a full slot ({item.Name})");
        SetInventoryItemAmount(CreateInventoryItem(item, slot, 0), 1);
    }

    public void RemoveItem(Item item, int amount)
    {
        CheckRemoved(amount);
        if (!item.Stackable && item.Multiplicity < 1) return;
        var held = GetInventoryItems(item);
        if (!item.Stackable && item.Multiplicity > 1)
        {
            var copies = held.Where(entry => entry.Amount > 0).ToArray();
            if (copies.Length < amount) throw ContainsLess(item);
            foreach (var copy in copies.Take(amount))
            {
                SetInventoryItemAmount(copy, 0);
                RemoveInventoryItem(copy);
            }
            return;
        }
        if (held.Count == 0)
        {
            throw new ArgumentException(item.Stackable
                ? $"{FullName}: Item {item.Name} is not contained by layer "
                : $"{FullName} does not contain {item.Name} item");
        }
        if (held[0].Amount < amount)
        {
            throw item.Stackable
                ? new ArgumentException($"{FullName}: Impossible to remove {amount} from {held[0].Amount}")
                : ContainsLess(item);
        }
        SetInventoryItemAmount(held[0], item.Stackable ? held[0].Amount - amount : 0);
        if (!item.Zeroable && held[0].Amount == 0) RemoveInventoryItem(held[0]);
    }

    /// <summary>Removes items from the given slot, whatever item is in it.</summary>
    public void RemoveItem(Item item, Slot slot, int amount)
    {
        CheckRemoved(amount);
        var held = GetInventoryItem(slot) ?? throw new ArgumentException($"{FullName}: No item {item.Name} in slot {slot}");
        RemoveInventoryItem(held, amount);
    }

    /// <summary>Adds or removes the difference to the given amount. Throws if it adds more than <see cref="Item.Multiplicity"/> allows.</summary>
    public void SetItemAmount(Item item, int amount)
    {
        if (amount < 0) throw new ArgumentException($"{FullName} impossible to set an amount smaller than zero");
        var held = Math.Max(GetItemAmount(item), 0);
        if (amount > held && amount > item.Multiplicity)
        {
            throw new ArgumentException(
                $"{FullName} impossible to set {amount} as the amount of {item.Name} item: it exceeds multiplicity {item.Multiplicity}");
        }
        if (amount > held) AddItem(item, amount - held);
        else if (amount < held) RemoveItem(item, held - amount);
    }

    /// <summary>Sets the amount without raising events or checking the multiplicity, to restore a save.</summary>
    public void SetItem(Item item, Slot slot, int amount)
    {
        if (GetInventoryItem(item) is { } held) held.Amount = amount;
        else CreateInventoryItem(item, slot, amount);
    }

    /// <summary>
    /// Like <see cref="SetItem"/>, but keeps each copy in its own slot. If the slot is taken or outside the grid, uses the next free one.
    /// A stackable item keeps its saved amount even if that exceeds the multiplicity, which an update may have lowered.
    /// </summary>
    public void Restore(Item item, Slot slot, int amount)
    {
        amount = item.Stackable ? Math.Max(amount, 0) : Math.Clamp(amount, 0, 1);
        var isCopy = !item.Stackable && item.Multiplicity > 1;
        if (entries.Find(entry => entry.Item == item && (!isCopy || entry.Position == slot)) is { } held)
        {
            held.Amount = amount;
            return;
        }
        if (!IsInGrid(slot) || GetInventoryItem(slot) is not null) slot = FindAvailableSlot(item);
        if (slot == Slot.NotFound) throw new InvalidOperationException($"The layer {FullName} is full");
        CreateInventoryItem(item, slot, amount);
    }

    /// <summary>Removes all copies of the item and their slots.</summary>
    public void DestroyItem(Item item)
    {
        foreach (var entry in entries.FindAll(entry => entry.Item == item)) RemoveInventoryItem(entry);
    }

    public void SelectInventoryItem(InventoryItem entry)
    {
        SelectItem(entry.Position);
        Inventory?.RaiseItemSelected(entry);
    }

    /// <summary>Selects only the item in this slot, without raising an event.</summary>
    public void SelectItem(Slot slot)
    {
        foreach (var entry in entries) entry.Selected = entry.Position == slot;
    }

    public void Clear() => entries.Clear();

    /// <summary>
    /// Sets all amounts to 0 and keeps the slots. Only items with a slot for each copy lose theirs, unless they are
    /// <see cref="Item.Zeroable"/>.
    /// </summary>
    public void ClearAmounts()
    {
        entries.RemoveAll(entry => entry.Item is { Stackable: false, Zeroable: false, Multiplicity: > 1 });
        foreach (var entry in entries) entry.Amount = 0;
    }

    public bool IsSlotAvailable(Slot slot) => !entries.Exists(entry => entry.OverlapsSlot(slot));

    /// <summary>The offsets of the item's shape that would overlap other items if it were placed in the slot.</summary>
    public IReadOnlyList<Slot> ComputeOverlappingSlots(Item item, Slot slot) =>
        [.. item.Slots.Where(offset => !IsSlotAvailable(slot + offset))];

    /// <summary>The first slot with room for the item, row by row, or <see cref="Slot.NotFound"/>.</summary>
    public Slot FindAvailableSlot(Item item) => FindAvailableSlots(item, 1)[0];

    /// <summary>Free slots for several copies, with <see cref="Slot.NotFound"/> for each copy without room.</summary>
    public IReadOnlyList<Slot> FindAvailableSlots(Item item, int count)
    {
        var anchors = entries.Select(entry => entry.Position).ToHashSet();
        var covered = entries.SelectMany(entry => entry.Item.Slots.Select(offset => entry.Position + offset)).ToHashSet();
        var found = new List<Slot>();
        while (found.Count < count)
        {
            var slot = AllSlots().FirstOrDefault(IsFree, Slot.NotFound);
            found.Add(slot);
            if (slot == Slot.NotFound) continue;
            anchors.Add(slot);
            covered.UnionWith(item.Slots.Select(offset => slot + offset));
        }
        return found;

        bool IsFree(Slot slot) => !anchors.Contains(slot) && !item.Slots.Any(offset => covered.Contains(slot + offset));
    }

    internal InventoryItem CreateInventoryItem(Item item, Slot slot, int amount)
    {
        if (!Supports(item)) throw new ArgumentException($"Item {item.Name} is not supported by layer {FullName}");
        if (GetInventoryItem(slot) is not null)
            throw new ArgumentException($"The inventory layer {FullName} already contains an item in slot {slot}");
        var entry = new InventoryItem(item, slot, amount);
        entries.Add(entry);
        return entry;
    }

    internal InventoryLayer Copy()
    {
        var copy = new InventoryLayer(Name, ItemType, Slots);
        copy.entries.AddRange(entries.Select(entry =>
            new InventoryItem(entry.Item, entry.Position, entry.Amount) { Selected = entry.Selected }));
        return copy;
    }

    private void AddToStack(Item item, int amount)
    {
        var held = GetInventoryItem(item);
        if (held is null)
        {
            var slot = FindAvailableSlot(item);
            if (slot == Slot.NotFound)
                throw new ArgumentException($"Impossible to find an available slot for item {item.Name} in layer {FullName}");
            held = CreateInventoryItem(item, slot, 0);
        }
        CheckMultiplicity(item, held.Amount + amount);
        SetInventoryItemAmount(held, held.Amount + amount);
    }

    /// <summary>Adds an item with a multiplicity of 1, which has a single slot. A new slot takes the whole amount, even above 1.</summary>
    private void AddSingle(Item item, int amount)
    {
        if (GetInventoryItem(item) is { } held)
        {
            if (item.Zeroable) CheckMultiplicity(item, held.Amount + 1);
            SetInventoryItemAmount(held, 1);
            return;
        }
        var slot = FindAvailableSlot(item);
        if (slot == Slot.NotFound)
            throw new InvalidOperationException($"Impossible to find an available slot for item {item.Name} in layer {FullName}");
        SetInventoryItemAmount(CreateInventoryItem(item, slot, 0), amount);
    }

    private void AddCopies(Item item, int amount)
    {
        var held = GetInventoryItems(item);
        if ((item.Zeroable ? held.Sum(entry => entry.Amount) : held.Count) + amount > item.Multiplicity)
            throw new ArgumentException($"{FullName}: impossible to add. Exceeding multiplicity {item.Multiplicity}");
        var empty = held.Where(entry => entry.Amount == 0).Take(amount).ToArray();
        var slots = FindAvailableSlots(item, amount - empty.Length);
        if (slots.Contains(Slot.NotFound))
            throw new InvalidOperationException($"Impossible to find {slots.Count} slots for item {item.Name} in layer {FullName}");
        foreach (var entry in empty) SetInventoryItemAmount(entry, 1);
        foreach (var slot in slots) SetInventoryItemAmount(CreateInventoryItem(item, slot, 0), 1);
    }

    private void RemoveInventoryItem(InventoryItem held, int amount)
    {
        if (held.Amount < amount) throw ContainsLess(held.Item);
        if (held.Item.Stackable) SetInventoryItemAmount(held, held.Amount - amount);
        if (!held.Item.Stackable || !held.Item.Zeroable && held.Amount == 0) RemoveInventoryItem(held);
    }

    private void SetInventoryItemAmount(InventoryItem entry, int amount)
    {
        entry.Amount = amount;
        Inventory?.RaiseItemAmounted(entry);
    }

    private void RemoveInventoryItem(InventoryItem entry)
    {
        entries.Remove(entry);
        Inventory?.RaiseItemRemoved(entry);
    }

    /// <summary>Whether the slot is inside the grid. The layer may have become smaller since the game was saved.</summary>
    private bool IsInGrid(Slot slot) => slot.X >= 0 && slot.X < Slots.X && slot.Y >= 0 && slot.Y < Slots.Y;

    private IEnumerable<Slot> AllSlots()
    {
        for (var y = 0; y < Slots.Y; y++)
        {
            for (var x = 0; x < Slots.X; x++) yield return new Slot(x, y);
        }
    }

    private void CheckAdded(int amount)
    {
        if (amount < 1) throw new ArgumentException($"{FullName}: You cannot add an amount equal or smaller than zero");
    }

    private void CheckRemoved(int amount)
    {
        if (amount < 1) throw new ArgumentException($"{FullName}: You cannot remove an amount equal or smaller than zero");
    }

    private void CheckMultiplicity(Item item, int amount)
    {
        if (amount > item.Multiplicity)
            throw new ArgumentException($"{FullName}: impossible to add: exceeding multiplicity ({item.Multiplicity}) ({item.Name})");
    }

    private ArgumentException ContainsLess(Item item) => new($"{FullName} item contains less {item.Name} items than you want to remove");
}
