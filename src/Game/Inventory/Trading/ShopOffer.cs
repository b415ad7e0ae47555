namespace Pawnhollow;

/// <summary>An item in a shop and its price.</summary>
public sealed record ShopOffer(Item Item, IReadOnlyList<TradeRequirement> Payments);
