namespace Pawnhollow.Galleries;

/// <summary>A sandcastle with a door that costs items, a friend to free and items to find.</summary>
public sealed class FirstTrades : BoardScene
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Object('K', "Leader").Object('W', "beach/rock-1").Object('o', "items/coin").Object('C', "items/crown").Object('y', "items/key")
        .Object('c', "items/card-rook").Object('f', "items/outfit-pirate")
        .Object('D', "beach/door", definition => definition.With("price", "3 coins")).Object('$', "beach/price-3")
        .Object('J', "beach/jail", definition => definition.With("price", "2 coins").With("prisoner", "rook")).Object('%', "beach/price-2")
        .Object('S', "shop", definition => definition.With("sells", Goods)).Object('s', "shop/entry");

    private const string Goods = "card-bishop: 3 coins; outfit-gardener: 5 coins; knight: 9 coins";

    private const string Drawing = """
        ~WWWWo..f~~~~
        ~WoyW.o.~~S~~
        .J%oD$.oK..s.
        ~WC.W..Wc~~~~
        ~WWWW..~~~~~~
        """;

    public FirstTrades() : base(Legend.Read("Castle", Drawing) with { Rules = "World" }) => HasHud = true;
}
