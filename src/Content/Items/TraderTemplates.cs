/*
 * Registers factories that build the objects with which the player trades: doors and jails, shops,
 * and the walkable cells that stand for a trader. The catalogue holds the factories by name, and
 * the settings of the map are read only when one runs, so a wrong price surfaces as a MapException
 * at that moment. Door, jail and shop parse their own prices, whereas a spot gets its trader
 * through the link "trader". Prices from "price" and from "sells" end in the same parser.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// Doors, jails and shops, and the cells where the player pays for them. A map sets the price, as in <c>price = 5 coins, 1 key shown</c>:
/// the player keeps an item that is only <c>shown</c>.
/// </summary>
public static partial class TraderTemplates
{
    /// <summary>Position of the lock of a door or jail.</summary>
    private static readonly Vector2 Lock = BodyFactory.Feet + new Vector2(0, 27 / Units.PixelsPerUnit);

    public static void AddTo(Catalogue content)
    {
        foreach (var landscape in Landscapes.Names)
        {
            content.Add<ObjectTemplate>($"{landscape}/door", placementContext => Door(landscape, placementContext));
            content.Add<ObjectTemplate>($"{landscape}/jail", placementContext => Jail(landscape, placementContext));
            for (var price = 2; price <= 3; price++)
            {
                // The lambda captures this variable, which is new in each round. The loop variable
                // is shared by all rounds, so a lambda that used it would see 4, its value after
                // the loop.
                var picture = $"{landscape}/things/price-{price}";
                content.Add<ObjectTemplate>($"{landscape}/price-{price}", placementContext => Spot(new Sprite(picture), placementContext));
            }
        }
        content.Add<ObjectTemplate>("snow/price-mitten", placementContext => Spot(new Sprite("snow/things/price-mitten"), placementContext));
        content.Add<ObjectTemplate>("castle/price-key", placementContext => Spot(new Sprite("castle/things/price-key"), placementContext));
        content.Add<ObjectTemplate>("shop", Shop);
        // Without a plate the cell has no picture of its own, but it still works as a trading
        // spot.
        content.Add<ObjectTemplate>("shop/entry", placementContext => Spot(null, placementContext));
    }

    private static GameObject Door(string landscape, PlacementContext placementContext)
    {
        // BoardDoor refers to this object and the door holds it as a child, so both must get this
        // one instance.
        var payment = new GameObject("Lock") { Position = Lock };
        return new GameObject("Door",
            new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardDoor { Payments = Price(placementContext), TradeMultiplicity = 1, PaymentRoot = payment },
            new Saver(placementContext.StoredName))
        {
            BodyFactory.Body(new Puppet($"{landscape}/things/door"), BoardDoor.States()),
            payment,
        };
    }

    /// <summary>Creates a jail. The setting <c>prisoner</c> names the piece in it.</summary>
    private static GameObject Jail(string landscape, PlacementContext placementContext)
    {
        // The name of the item also picks the puppet: without the setting, the item "rook" appears
        // as "pieces/rook". A prisoner therefore needs an item and a puppet of the same name.
        var prisoner = placementContext.Content.Get<Item>(placementContext.Definition.Settings.Text("prisoner", "rook"));
        var payment = new GameObject("Lock") { Position = Lock };
        var cell = new GameObject("Prisoner",
            new Puppet($"pieces/{prisoner.Name}") { Without = ["shadow"] },
            ChessPieceAnimator.States(), new Blinking(), new ChessPieceAnimator(), new BoardPieceOutfitter())
        {
            Scale = new Vector2(0.72f),
            Position = new Vector2(0, 0.05f),
        };
        // The prisoner comes between the back and the front of the jail. Both puppets use the same
        // drawing, and the front leaves out just the parts that the back shows, so that none is
        // drawn twice.
        var body = new GameObject("Body", new SortingGroup(), BoardDoor.States())
        {
            new GameObject("Back", new Puppet($"{landscape}/things/jail") { Only = ["shadow", "back"] }),
            cell,
            new GameObject("Front", new Puppet($"{landscape}/things/jail") { Without = ["shadow", "back"] }),
        };
        body.Position = BodyFactory.Feet;
        return new GameObject("Jail",
            new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardJail
            {
                Payments = Price(placementContext),
                Sells = [new TradeOutput(prisoner)],
                TradeMultiplicity = 1,
                PaymentRoot = payment,
                SellRoot = cell,
            },
            new Saver(placementContext.StoredName))
        {
            body,
            payment,
        };
    }

    private static GameObject Spot(Sprite? plate, PlacementContext placementContext)
    {
        // Only the exact text "battle" chooses the battle bubble. Any other value gives the
        // trading bubble without an error.
        var spot = new BoardTradingSpot
        {
            RelativePositions = SensorOffsets(placementContext),
            TradingBubbleType = placementContext.Definition.Settings.Text("bubble") == "battle" ? TradingBubbleType.Battle : TradingBubbleType.Trading,
        };
        // The trader is another object of the map, so the callback sets it. Until that has run,
        // the spot has not got its trader from here.
        placementContext.Link("trader", trader => spot.Trader = trader.Get<BoardTrader>());
        var gameObject = new GameObject("Price",
            new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardObjectRenderer { Layer = BoardLayer.GroundOver }, spot);
        if (plate is not null) gameObject.Add(BodyFactory.Body(plate));
        return gameObject;
    }

    /// <summary>
    /// Creates a stall of two cells, of which this is the left one, with the goods of the setting <c>sells</c>: <c>card-rook: 3 coins;
    /// knight: 9 coins</c>. With <c>counter = false</c> there is no shop screen: the player buys the first item by stepping onto the
    /// trading spot.
    /// </summary>
    private static GameObject Shop(PlacementContext placementContext)
    {
        var seller = Seller();
        seller.Position = new Vector2(0, 27 / Units.PixelsPerUnit);
        var body = new GameObject("Body", new SortingGroup())
        {
            new GameObject("Back", new Puppet("items/stall") { Only = ["shadow", "back"] }),
            seller,
            new GameObject("Front", new Puppet("items/stall") { Without = ["shadow", "back"] }),
        };
        // Place the stall at the lower edge of its cell. Otherwise, the window cuts off the roof when the player comes from below.
        body.Position = BodyFactory.Feet + new Vector2(0.5f, -0.11f);
        // The query is lazy: an entry is parsed, and its errors are thrown, only when it is
        // enumerated. A shop with a counter reads all entries, a stall only the first. A semicolon
        // at the very end does no harm, but a blank after it counts as an entry without a colon
        // and is rejected.
        var offers = placementContext.Definition.Settings.Text("sells").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(text =>
        {
            var offer = text.Split(':');
            // "card-rook: 3 coins" gives two parts, the name and " 3 coins", whose leading blank
            // the price pattern allows. A missing or second colon gives another count.
            if (offer.Length != 2) throw InvalidSetting(placementContext, "sells");
            var name = offer[0].Trim();
            var item = placementContext.Content.Find<Item>(name) ?? throw UnknownItem(placementContext, "sells", name);
            return new ShopOffer(item, Price(placementContext, "sells", offer[1]));
        });
        // First throws an InvalidOperationException if there is no entry, so a stall needs at
        // least one.
        if (!placementContext.Definition.Settings.Flag("counter", true)) return Stall(placementContext, offers.First(), body);
        return new GameObject("Shop", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardShop { Offers = [.. offers], Front = Area.Box(1.9f, 1.95f, new(0.5f, 0.6f)) },
            new SellerCoinReaction { Near = placementContext.Board.Navigation }) { body };
    }

    /// <summary>
    /// Builds the shop without a counter as a single trade, saved under its stored name like a
    /// door. Goods and till are children of the body, 0.35 to the left and right of its middle, so
    /// they follow when the stall is moved.
    /// </summary>
    private static GameObject Stall(PlacementContext placementContext, ShopOffer offer, GameObject body)
    {
        var (goods, till) = (new GameObject("Goods") { Position = new(-0.35f, 0.42f) }, new GameObject("Till") { Position = new(0.35f, 0.42f) });
        body.Add(goods);
        body.Add(till);
        return new GameObject("Shop", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardShop
            {
                Payments = offer.Payments,
                Sells = [new TradeOutput(offer.Item)],
                PaymentRoot = till,
                SellRoot = goods,
            },
            new Saver(placementContext.StoredName)) { body };
    }

    /// <summary>Creates the seller. The position of the object is at his feet.</summary>
    public static GameObject Seller() => new("Seller", new Puppet("people/seller") { Without = ["shadow"] }, new Blinking(),
        new Animator(
            new("Idle", "idle"),
            new("Awake", "greet") { On = "Awake", Then = "Idle" },
            new("Call", "show") { On = "Call", Then = "Idle" },
            new("Talk", "idle") { On = "Talk" },
            new("Cheer", "no") { On = "Cheer", Then = "Idle" },
            new("Happy", "take") { On = "Happy", Then = "Glad" },
            new("Glad", "happy"),
            new("Sleep", "sleep") { On = "Sleep" }),
        new Seller
        {
            AudioAwake = new AudioEvent("effects/seller-awake"),
            AudioCall = new AudioEvent("effects/seller-call"),
            AudioHappy = new AudioEvent("effects/seller-happy"),
            AudioSad = new AudioEvent("effects/seller-sad"),
            AudioSleep = new AudioEvent("effects/seller-sleep"),
        });

    /// <summary>
    /// Returns the cells from which the price is visible, relative to it: up to two cells away, unless the map names others.
    /// </summary>
    private static IReadOnlyList<Cell> SensorOffsets(PlacementContext placementContext)
    {
        // The map gives sensor cells as places on the board, but the spot needs offsets. For a
        // spot at (4, 3), the sensor cell (6, 3) becomes (2, 0).
        var here = placementContext.Definition.Cell;
        if (placementContext.Definition.SensorCells.Count > 0) return [.. placementContext.Definition.SensorCells.Select(cell => cell - here)];
        // Range takes a start and a count, so both axes run from -2 to 2. That makes a square of
        // 25 offsets, including corners such as (2, 2) and the cell itself.
        return [.. Enumerable.Range(-2, 5).SelectMany(x => Enumerable.Range(-2, 5).Select(y => new Cell(x, y)))];
    }

    private static IReadOnlyList<TradeRequirement> Price(PlacementContext placementContext) =>
        Price(placementContext, "price", placementContext.Definition.Settings.Text("price"));

    /// <param name="setting">The setting that contains the text, for the error message.</param>
    private static IReadOnlyList<TradeRequirement> Price(PlacementContext placementContext, string setting, string text)
    {
        // An empty text gives an empty list, not an error. A blank part, as after the comma in "3
        // coins, ", fails the pattern.
        return [.. text.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(Read)];

        TradeRequirement Read(string part)
        {
            var match = Amount().Match(part);
            if (!match.Success) throw InvalidSetting(placementContext, setting);
            var name = match.Groups[2].Value;
            // The exact name goes first, so that an item whose own name ends in "s" is found. Only
            // then is "coins" tried as "coin". TrimEnd takes off every "s" at the end, not just
            // one.
            var item = placementContext.Content.Find<Item>(name) ?? placementContext.Content.Find<Item>(name.TrimEnd('s'))
                ?? throw UnknownItem(placementContext, setting, name);
            // The pattern allows four digits at most, so the number can't overflow. In "5 coins, 1
            // key shown", the coins are removed from the inventory and the key is not.
            return new TradeRequirement(item, int.Parse(match.Groups[1].ValueSpan, System.Globalization.CultureInfo.InvariantCulture))
            {
                RemoveFromInventory = !match.Groups[3].Success,
            };
        }
    }

    /// <summary>
    /// Returns the exception for the caller to throw. The message quotes the whole setting, not
    /// just the part that failed.
    /// </summary>
    private static MapException InvalidSetting(PlacementContext placementContext, string setting) => new(
        $"{placementContext.StoredName} ({placementContext.Definition.Template}): \"{setting}\" is \"{placementContext.Definition.Settings.Text(setting)}\", "
        + $"but something like \"{(setting == "sells" ? "card-rook: 3 coins; knight: 9 coins" : "3 coins, 1 key")}\" was expected.");

    /// <summary>
    /// Shows the name as the map spells it, so "coins" stays "coins" although "coin" was tried too.
    /// </summary>
    private static MapException UnknownItem(PlacementContext placementContext, string setting, string name) => new(
        $"{placementContext.StoredName} ({placementContext.Definition.Template}): \"{setting}\" names \"{name}\", but there is no such item.");

    /// <summary>
    /// Accepts 1 to 9999 without leading zeros, exactly one blank, and a name of small letters and
    /// hyphens. "0 coins", "05 coins" and "3 Coins" fail.
    /// </summary>
    [GeneratedRegex(@"^\s*([1-9][0-9]{0,3}) ([a-z-]+)( shown)?\s*$")]
    private static partial Regex Amount();
}
