namespace Pawnhollow.Galleries;

/// <summary>
/// More trader options for maps: a stall without a counter, a key that is only shown, and a price bubble that announces a battle.
/// </summary>
public sealed class MoreTrades : BoardScene
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Object('K', "Leader").Object('o', "items/coin").Object('y', "items/key")
        .Object('D', "beach/door", definition => definition.With("price", "1 coin, 1 key shown"))
            .Object('$', "beach/price-2", definition => definition.With("bubble", "battle"))
        .Object('S', "shop", definition => definition.With("sells", "acorn: 2 coins").With("counter", "false")).Object('s', "shop/entry");

    private const string Drawing = """
        ~~~~~~~~~~
        ~~~~~~S~~~
        ~.D$.K.s.~
        ~~~.ooyo~~
        """;

    public MoreTrades() : base(Legend.Read("Market", Drawing) with { Rules = "World" }) => HasHud = true;
}
