using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows one item of a kind, large, beside the bag.</summary>
public abstract class InventoryItemTypeViewer(ItemType itemType) : Group(itemType.Name)
{
    public ItemType ItemType { get; } = itemType;

    /// <summary>What it shows; nothing when nothing is chosen.</summary>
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

    /// <summary>Pops up anew.</summary>
    protected static void Bump(Element element)
    {
        if (!element.IsActive) return;
        _ = element.Run(async () => await RealTween(0.35, Ease.BackOut, t => element.GameObject.Scale = new Vector2(0.8f + 0.2f * t)));
    }
}
