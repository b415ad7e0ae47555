namespace Pawnhollow;

/// <summary>
/// An item that a trade requires. With <see cref="RemoveFromInventory"/> = false the player only has to own it, such as a key.
/// </summary>
public sealed record TradeRequirement(Item Item, int Amount = 1)
{
    public bool RemoveFromInventory { get; init; } = true;
}
