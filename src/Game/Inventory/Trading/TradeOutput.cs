namespace Pawnhollow;

/// <summary>An item that the player gets in a trade.</summary>
public sealed record TradeOutput(Item Item, int Amount = 1);
