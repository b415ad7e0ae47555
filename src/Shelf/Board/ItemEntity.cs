namespace Pawnhollow.Shelf;

/// <summary>Marks an object as the representation of an item.</summary>
public sealed class ItemEntity(Item item) : Component
{
    public Item Item { get; } = item;
}
