namespace Pawnhollow.Shelf;

/// <summary>Links an object in the world to the item that it represents.</summary>
public sealed class ItemEntity(Item item) : Component
{
    public Item Item { get; } = item;
}
