namespace Pawnhollow.Galleries;

/// <summary>A sandcastle with a door that costs items, a friend to free and items to find.</summary>
public sealed class FirstTrades : BoardScene
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Thing('K', "Leader").Thing('W', "beach/rock-1").Thing('o', "items/coin").Thing('C', "items/crown").Thing('y', "items/key")
        .Thing('c', "items/card-rook").Thing('f', "items/outfit-pirate")
        .Thing('D', "beach/door", definition => definition.With("price", "3 coins")).Thing('$', "beach/price-3")
        .Thing('J', "beach/jail", definition => definition.With("price", "2 coins").With("prisoner", "rook")).Thing('%', "beach/price-2")
        .Thing('S', "shop", definition => definition.With("sells", Goods)).Thing('s', "shop/entry");

    private const string Goods = "card-bishop: 3 coins; outfit-gardener: 5 coins; knight: 9 coins";

    private const string Drawing = """
        ~WWWWo..f~~~~
        ~WoyW.o.~~S~~
        .J%oD$.oK..s.
        ~WC.W..Wc~~~~
        ~WWWW..~~~~~~
        """;

    public FirstTrades() : base(Legend.Read("Castle", Drawing) with { Rules = "World" }) => HasBelongings = true;
}
