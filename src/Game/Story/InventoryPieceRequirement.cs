namespace Pawnhollow;

/// <summary>So many of an item, at least.</summary>
public sealed record InventoryPieceRequirement(Item Item, int Amount = 1);
