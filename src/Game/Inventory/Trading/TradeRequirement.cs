namespace Pawnhollow;

/// <summary>What the child must have for a trade. Mostly it pays with it; some things, such as a key, it only has to show.</summary>
public sealed record TradeRequirement(Item Item, int Amount = 1)
{
    public bool RemoveFromInventory { get; init; } = true;
}
