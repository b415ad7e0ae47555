namespace Pawnhollow.Shelf;

/// <summary>Says that an object stands for an item.</summary>
public sealed class ItemEntity(Item item) : Component
{
    public Item Item { get; } = item;
}
