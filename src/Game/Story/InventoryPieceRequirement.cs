namespace Pawnhollow;

/// <summary>Minimum amount of an item.</summary>
public sealed record InventoryPieceRequirement(Item Item, int Amount = 1);
