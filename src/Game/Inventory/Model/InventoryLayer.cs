namespace Pawnhollow;

/// <summary>
/// All that the child owns of one kind, in rows of places. What is counted lies in one place, whatever its amount; of the rest
/// every copy has its own.
/// </summary>
public sealed class InventoryLayer(string name, ItemType itemType, Slot slots)
{
    private readonly List<InventoryItem> entries = [];

    public string Name { get; } = name;

    /// <summary>For messages: the inventory and the layer.</summary>
    public string FullName => $"{Inventory?.Name}/{Name}";

    public ItemType ItemType { get; } = itemType;

    /// <summary>How many places lie side by side, and how many rows there are.</summary>
    public Slot Slots { get; } = slots;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<InventoryItem> InventoryItems => entries;

    /// <summary>The different items, in the order in which the first of each came.</summary>
    public IEnumerable<Item> Items => entries.Select(entry => entry.Item).Distinct();

    internal Inventory? Inventory { get; set; }

    public bool Supports(Item item) => item.ItemType == ItemType;

    /// <summary>Whether it has a place for the item, even if there is none of it now.</summary>
    public bool ContainsItem(Item item) => GetInventoryItem(item) is not null;

    public InventoryItem? GetInventoryItem(Item item) => entries.Find(entry => entry.Item == item);

    public InventoryItem? GetInventoryItem(Slot slot) => entries.Find(entry => entry.Position == slot);

    public InventoryItem GetInventoryItem(int index) => index < entries.Count
        ? entries[index]
        : throw new ArgumentException($"Index {index} is out of bounds in layer {FullName}");

    /// <summary>Where the item lies: one place for what is counted, otherwise at most as many as the child can have.</summary>
    public IReadOnlyList<InventoryItem> GetInventoryItems(Item item)
    {
        var found = entries.Where(entry => entry.Item == item);
        return [.. item.Stackable ? found.Take(1) : item.Multiplicity >= 1 ? found.Take(item.Multiplicity) : found];
    }

    /// <summary>How many the child has; -1 when there is not even a place for it.</summary>
    public int GetItemAmount(Item item) => item.Stackable || item is { Multiplicity: 1, Zeroable: true }
        ? GetInventoryItem(item)?.Amount ?? -1
        : GetInventoryItems(item).Count(entry => entry.Amount > 0);

    public void AddItem(Item item, int amount)
    {
        CheckAdded(amount);
        if (item.Stackable) AddToStack(item, amount);
        else if (item.Multiplicity == 1) AddSingle(item, amount);
        else if (item.Multiplicity > 1) AddCopies(item, amount);
    }

    /// <summary>Adds to the very place. What is counted goes to where it lies already.</summary>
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

    /// <summary>Removes from the very place.</summary>
    public void RemoveItem(Item item, Slot slot, int amount)
    {
        CheckRemoved(amount);
        var held = GetInventoryItem(slot) ?? throw new ArgumentException($"{FullName}: No item {item.Name} in slot {slot}");
        RemoveInventoryItem(held, amount);
    }

    public void RemoveInventoryItem(int index, int amount)
    {
        CheckRemoved(amount);
        RemoveInventoryItem(GetInventoryItem(index), amount);
    }

    /// <summary>Adds or removes as many as are too few or too many.</summary>
    public void SetItemAmount(Item item, int amount)
    {
        if (amount < 0) throw new ArgumentException($"{FullName} impossible to set an amount smaller than zero");
        if (amount > item.Multiplicity)
        {
            throw new ArgumentException(
                $"{FullName} impossible to set {amount} as the amount of {item.Name} item: it exceeds multiplicity {item.Multiplicity}");
        }
        var held = Math.Clamp(GetItemAmount(item), 0, item.Multiplicity);
        if (amount > held) AddItem(item, amount - held);
        else if (amount < held) RemoveItem(item, held - amount);
    }

    /// <summary>Puts back what was saved: no listener is told, and nothing is too much.</summary>
    public void SetItem(Item item, Slot slot, int amount)
    {
        if (GetInventoryItem(item) is { } held) held.Amount = amount;
        else CreateInventoryItem(item, slot, amount);
    }

    /// <summary>
    /// Like <see cref="SetItem"/>, but each copy comes back to its own place, and what finds its place taken lies down in the next
    /// free one. Of more than the child can have it gets as many as it can.
    /// </summary>
    public void Restore(Item item, Slot slot, int amount)
    {
        if (item.Multiplicity > 0) amount = Math.Clamp(amount, 0, item.Multiplicity);
        var isCopy = !item.Stackable && item.Multiplicity > 1;
        if (entries.Find(entry => entry.Item == item && (!isCopy || entry.Position == slot)) is { } held)
        {
            held.Amount = amount;
            return;
        }
        if (!HasPlace(slot) || GetInventoryItem(slot) is not null) slot = FindAvailableSlot(item);
        if (slot == Slot.NotFound) throw new InvalidOperationException($"The layer {FullName} is full");
        CreateInventoryItem(item, slot, amount);
    }

    /// <summary>Takes every copy of the item away.</summary>
    public void DestroyItem(Item item)
    {
        foreach (var entry in entries.FindAll(entry => entry.Item == item)) RemoveInventoryItem(entry);
    }

    public void SelectInventoryItem(InventoryItem entry)
    {
        SelectItem(entry.Position);
        Inventory?.TellSelected(entry);
    }

    /// <summary>Marks what lies there, and nothing else. No listener is told.</summary>
    public void SelectItem(Slot slot)
    {
        foreach (var entry in entries) entry.Selected = entry.Position == slot;
    }

    public void Clear() => entries.Clear();

    /// <summary>Of everything there is none any more, but its places are kept. Only copies that lie there one by one lose them.</summary>
    public void ClearAmounts()
    {
        entries.RemoveAll(entry => entry.Item is { Stackable: false, Zeroable: false, Multiplicity: > 1 });
        foreach (var entry in entries) entry.Amount = 0;
    }

    public bool IsSlotAvailable(Slot slot) => !entries.Exists(entry => entry.OverlapsSlot(slot));

    /// <summary>The parts of an item's shape that would lie on something else.</summary>
    public IReadOnlyList<Slot> ComputeOverlappingSlots(Item item, Slot slot) =>
        [.. item.Slots.Where(offset => !IsSlotAvailable(slot + offset))];

    /// <summary>The first place where the item could lie, row by row.</summary>
    public Slot FindAvailableSlot(Item item) => FindAvailableSlots(item, 1)[0];

    /// <summary>Places for several copies. For those that find none it is <see cref="Slot.NotFound"/>.</summary>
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
        Inventory?.TellAmounted(entry);
    }

    private void RemoveInventoryItem(InventoryItem entry)
    {
        entries.Remove(entry);
        Inventory?.TellRemoved(entry);
    }

    /// <summary>Whether anything can lie there at all. The layer can have become smaller since something was saved.</summary>
    private bool HasPlace(Slot slot) => slot.X >= 0 && slot.X < Slots.X && slot.Y >= 0 && slot.Y < Slots.Y;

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
