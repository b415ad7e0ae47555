using System.Numerics;

namespace Pawnhollow;

/// <summary>Base class for the large view of an item beside the bag, for one item type.</summary>
public abstract class InventoryItemTypeViewer(ItemType itemType) : Group(itemType.Name)
{
    public ItemType ItemType { get; } = itemType;

    /// <summary>The displayed item, or null if none is selected.</summary>
    public Item? Item
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Show(value);
        }
    }

    protected abstract void Show(Item? item);

    /// <summary>Plays the pop-up animation.</summary>
    protected static void Bump(Element element)
    {
        if (!element.IsActive) return;
        _ = element.Run(async () => await RealTween(0.35, Ease.BackOut, t => element.GameObject.Scale = new Vector2(0.8f + 0.2f * t)));
    }
}
