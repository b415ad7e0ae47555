namespace Pawnhollow;

/// <summary>What the child gets in a trade.</summary>
public sealed record TradeOutput(Item Item, int Amount = 1);
