namespace Pawnhollow;

/// <summary>A page of the bag with the places of one kind of items. More rows than fit into it can be scrolled.</summary>
public sealed class InventoryLayerView : Group
{
    private const float Gap = 14;

    /// <summary>So far the golden ring reaches beyond a place.</summary>
    private const float Ring = 8;

    /// <summary>So many rows fill the page, also where nothing lies in them yet.</summary>
    private const int FewestRows = 2;

    private readonly Dictionary<Slot, InventorySlotView> slots = [];
    private readonly Grid grid = new Grid(gap: Gap).Padded(Ring, Ring).Aligned(Anchor.Middle);

    public InventoryLayerView(ItemType itemType) : base(itemType.Name)
    {
        ItemType = itemType;
        Add(new ScrollArea(grid, bar: false).Fill(-Ring, -Ring, -Ring, -Ring));
    }

    public ItemType ItemType { get; }

    public IReadOnlyCollection<InventorySlotView> Slots => slots.Values;

    /// <summary>The place that was chosen here last. What is emptied is no longer chosen.</summary>
    public InventorySlotView? Selected
    {
        get;
        set
        {
            if (field == value) return;
            if (field is not null) field.Selected = false;
            field = value;
            if (value is not null) value.Selected = true;
            SlotSelected.Raise(this);
        }
    }

    public event Action<InventoryLayerView>? SlotSelected;

    public InventorySlotView? GetSlot(Slot slot) => slots.GetValueOrDefault(slot);

    public InventorySlotView? GetSlot(Item item) => slots.Values.FirstOrDefault(slot => slot.Item == item);

    /// <summary>Shows what the child has, and in the next free place what it could have next.</summary>
    public void Refresh(InventoryLayer layer, Item? next)
    {
        var free = next is null ? Slot.NotFound : layer.FindAvailableSlot(next);
        var last = layer.InventoryItems.Where(entry => entry.Amount > 0).Select(entry => entry.Position.Y).Append(free.Y).Max();
        var rows = Math.Max(last + 1, FewestRows);
        grid.Columns = layer.Slots.X;
        for (var i = slots.Count; i < rows * grid.Columns; i++) AddSlot(new Slot(i % grid.Columns, i / grid.Columns));
        var items = layer.InventoryItems.ToDictionary(entry => entry.Position);
        foreach (var (place, slot) in slots)
        {
            if (items.TryGetValue(place, out var entry) && entry.Amount > 0) slot.SetItem(entry.Item, entry.Amount);
            else slot.SetItem(place == free ? next : null, 0);
        }
        if (Selected is { Collected: false }) Selected = null;
    }

    private void AddSlot(Slot place)
    {
        var slot = new InventorySlotView(place);
        slot.Touched += Touch;
        slots.Add(place, slot);
        grid.Add(slot);
    }

    private void Touch(InventorySlotView slot)
    {
        if (slot.Collected) Selected = slot;
        else _ = slot.Shake();
    }
}
