namespace Pawnhollow;

/// <summary>A page of the bag with the slots of one item type. Scrolls if there are more rows than fit.</summary>
public sealed class InventoryLayerView : Group
{
    private const float Gap = 14;

    /// <summary>Width of the selection ring outside a slot.</summary>
    private const float Ring = 8;

    /// <summary>Minimum number of rows, even if they are empty.</summary>
    private const int MinRows = 2;

    private readonly Dictionary<Slot, InventorySlotView> slots = [];
    private readonly Grid grid = new Grid(gap: Gap).Padded(Ring, Ring).Aligned(Anchor.Middle);

    public InventoryLayerView(ItemType itemType) : base(itemType.Name)
    {
        ItemType = itemType;
        Add(new ScrollArea(grid, bar: false).Fill(-Ring, -Ring, -Ring, -Ring));
    }

    public ItemType ItemType { get; }

    public IReadOnlyCollection<InventorySlotView> Slots => slots.Values;

    /// <summary>The selected slot. Deselected when it becomes empty.</summary>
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

    /// <summary>Shows the owned items and, in the next free slot, <paramref name="next"/> as missing.</summary>
    public void Refresh(InventoryLayer layer, Item? next)
    {
        var free = next is null ? Slot.NotFound : layer.FindAvailableSlot(next);
        var last = layer.InventoryItems.Where(entry => entry.Amount > 0).Select(entry => entry.Position.Y).Append(free.Y).Max();
        var rows = Math.Max(last + 1, MinRows);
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
