namespace Pawnhollow;

/// <summary>A thing on the counter of a shop, and its price.</summary>
public sealed record ShopOffer(Item Item, IReadOnlyList<TradeRequirement> Payments);
