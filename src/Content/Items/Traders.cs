/*
 * Fills the catalogue with templates for what a map can sell or lock: doors, jails, stalls and the
 * cells where one pays. Each template is a function that reads the settings of its placement when
 * it is called and returns a finished Thing, or throws a MapException if a price or an item can't
 * be read. The payer's cell and the trader are separate things, joined by the link "trader". Jails
 * and stalls also say what they hand over, and texts with amounts go through one pattern at the
 * end of the class.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// Doors and jails, and the places where they are paid. A map gives them their price: <c>price = 3 coins</c> or
/// <c>price = 5 coins, 1 key</c>. What is only <c>shown</c>, as in <c>5 coins, 1 key shown</c>, stays the child's.
/// </summary>
public static partial class Traders
{
    private static readonly BoardLayer Plates = BoardLayer.GroundOver;

    /// <summary>From the foot of a door to its lock.</summary>
    private static readonly Vector2 Lock = Standing.Feet + new Vector2(0, 27 / Units.PixelsPerUnit);

    /// <summary>
    /// The names registered here are what a template is looked up by, so they must stay in step
    /// with the maps. Doors, jails and the plates for 2 and 3 exist once for each landscape, the
    /// rest only once.
    /// </summary>
    public static void AddTo(Catalogue content)
    {
        foreach (var landscape in Landscapes.Names)
        {
            content.Add<ThingTemplate>($"{landscape}/door", placement => Door(landscape, placement));
            content.Add<ThingTemplate>($"{landscape}/jail", placement => Jail(landscape, placement));
            for (var price = 2; price <= 3; price++)
            {
                // Made inside the loop so that each lambda keeps its own picture. The counter
                // itself is one variable for the whole loop and has reached 4 when the templates
                // are used.
                var picture = $"{landscape}/things/price-{price}";
                content.Add<ThingTemplate>($"{landscape}/price-{price}", placement => Spot(new Sprite(picture), placement));
            }
        }
        content.Add<ThingTemplate>("snow/price-mitten", placement => Spot(new Sprite("snow/things/price-mitten"), placement));
        content.Add<ThingTemplate>("castle/price-key", placement => Spot(new Sprite("castle/things/price-key"), placement));
        content.Add<ThingTemplate>("shop", Shop);
        content.Add<ThingTemplate>("shop/entry", placement => Spot(null, placement));
    }

    private static Thing Door(string landscape, Placement placement)
    {
        // This one object is both a child of the door, which gives it its place, and the root that
        // BoardDoor uses for the payment.
        var payment = new Thing("Lock") { Position = Lock };
        return new Thing("Door",
            new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardDoor { Payments = Price(placement), TradeMultiplicity = 1, PaymentRoot = payment },
            new Saver(placement.StoredName))
        {
            Standing.Body(new Puppet($"{landscape}/things/door"), BoardDoor.States()),
            payment,
        };
    }

    /// <summary>Its setting "prisoner" names the piece in it.</summary>
    private static Thing Jail(string landscape, Placement placement)
    {
        // If the map names nobody, the rook is in the jail. The item's name is also the name of
        // its puppet, so the two must match.
        var prisoner = placement.Content.Get<Item>(placement.Plan.Settings.Text("prisoner", "rook"));
        var payment = new Thing("Lock") { Position = Lock };
        // This thing is also the SellRoot of the jail below, so the piece that is seen behind the
        // front is the one that the trade refers to.
        var cell = new Thing("Prisoner",
            new Puppet($"pieces/{prisoner.Name}") { Without = ["shadow"] },
            ChessPieceAnimator.States(), new Blinking(), new ChessPieceAnimator(), new BoardPieceOutfitter())
        {
            Scale = new Vector2(0.72f),
            Position = new Vector2(0, 0.05f),
        };
        // The order matters: back, prisoner, front. "Only" and "Without" list the same two parts,
        // so each part of the drawing belongs to exactly one of the puppets. The states of the
        // door sit on the body, above all three.
        var body = new Thing("Body", new SortingGroup(), BoardDoor.States())
        {
            new Thing("Back", new Puppet($"{landscape}/things/jail") { Only = ["shadow", "back"] }),
            cell,
            new Thing("Front", new Puppet($"{landscape}/things/jail") { Without = ["shadow", "back"] }),
        };
        body.Position = Standing.Feet;
        return new Thing("Jail",
            new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardJail
            {
                Payments = Price(placement),
                Sells = [new TradeOutput(prisoner)],
                TradeMultiplicity = 1,
                PaymentRoot = payment,
                SellRoot = cell,
            },
            new Saver(placement.StoredName))
        {
            body,
            payment,
        };
    }

    /// <summary>
    /// Makes the walkable cell for a trader that stands elsewhere. The plate may be null, and then
    /// the cell works without a picture.
    /// </summary>
    private static Thing Spot(Sprite? plate, Placement placement)
    {
        var spot = new BoardTradingSpot
        {
            RelativePositions = Near(placement),
            TradingBubbleType = placement.Plan.Settings.Text("bubble") == "battle" ? TradingBubbleType.Battle : TradingBubbleType.Trading,
        };
        // The spot is complete only after this callback has run, because it takes the BoardTrader
        // from the linked thing.
        placement.Link("trader", trader => spot.Trader = trader.Get<BoardTrader>());
        var thing = new Thing("Price",
            new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardObjectRenderer { Layer = Plates }, spot);
        if (plate is not null) thing.Add(Standing.Body(plate));
        return thing;
    }

    /// <summary>
    /// A stall of two squares, of which this is the left one. Its setting "sells" names the goods with their prices:
    /// <c>card-rook: 3 coins; knight: 9 coins</c>. With <c>counter = false</c> it sells only the first of them, to whoever steps there.
    /// </summary>
    private static Thing Shop(Placement placement)
    {
        var seller = Seller();
        seller.Position = new Vector2(0, 27 / Units.PixelsPerUnit);
        var body = new Thing("Body", new SortingGroup())
        {
            new Thing("Back", new Puppet("items/stall") { Only = ["shadow", "back"] }),
            seller,
            new Thing("Front", new Puppet("items/stall") { Without = ["shadow", "back"] }),
        };
        // At the lower edge of its square, so that the window does not cut its roof for a child who comes from below.
        body.Position = Standing.Feet + new Vector2(0.5f, -0.11f);
        // Nothing is parsed on this line, because Select waits until someone enumerates. With a
        // counter all goods are read below, and without one First stops after the first entry, so
        // later entries are not checked.
        var offers = placement.Plan.Settings.Text("sells").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(text =>
        {
            var offer = text.Split(':');
            var item = placement.Content.Find<Item>(offer[0].Trim());
            // Split returns at least one part, so the lookup above can't fail for want of a name.
            // The check must come before offer[1] is read, which exists only if there was a colon.
            if (offer.Length != 2 || item is null) throw Wrong(placement, "sells", "card-rook: 3 coins; knight: 9 coins");
            return new ShopOffer(item, Price(placement, offer[1]));
        });
        // A stall needs at least one entry in "sells", since First throws on an empty sequence.
        // The counter is the default when the setting is missing.
        if (!placement.Plan.Settings.Flag("counter", true)) return Stall(placement, offers.First(), body);
        return new Thing("Shop", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardShop { Offers = [.. offers], Front = Area.Box(1.9f, 1.95f, new(0.5f, 0.6f)) },
            new GladOfCoins { Near = placement.Board.Navigation }) { body };
    }

    /// <summary>
    /// Sells one offer without a counter. The number of trades comes from the item's Multiplicity,
    /// where a door and a jail have a fixed 1, and the Saver uses the stored name of the placement.
    /// Goods and till hang on the body and so share its offset.
    /// </summary>
    private static Thing Stall(Placement placement, ShopOffer offer, Thing body)
    {
        var (goods, till) = (new Thing("Goods") { Position = new(-0.35f, 0.42f) }, new Thing("Till") { Position = new(0.35f, 0.42f) });
        body.Add(goods);
        body.Add(till);
        return new Thing("Shop", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardShop
            {
                Payments = offer.Payments,
                Sells = [new TradeOutput(offer.Item)],
                TradeMultiplicity = offer.Item.Multiplicity,
                PaymentRoot = till,
                SellRoot = goods,
            },
            new Saver(placement.StoredName)) { body };
    }

    /// <summary>He stands with his feet at the place of the object.</summary>
    public static Thing Seller() => new("Seller", new Puppet("people/seller") { Without = ["shadow"] }, new Blinking(),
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

    /// <summary>Two squares away the child sees the price, unless the map says where.</summary>
    private static IReadOnlyList<Cell> Near(Placement placement)
    {
        var here = placement.Plan.Cell;
        // Cells named by the map replace the default completely. They are turned from board places
        // into offsets: seen from (2, 5), the cell (2, 3) becomes (0, -2).
        if (placement.Plan.Sensed.Count > 0) return [.. placement.Plan.Sensed.Select(cell => cell - here)];
        // Five values from -2 to 2 on each axis make 25 cells, the own one among them. Diagonals
        // count in full, so (2, 2) is included.
        return [.. Enumerable.Range(-2, 5).SelectMany(x => Enumerable.Range(-2, 5).Select(y => new Cell(x, y)))];
    }

    private static IReadOnlyList<TradeRequirement> Price(Placement placement) => Price(placement, placement.Plan.Settings.Text("price"));

    /// <summary>
    /// Turns "5 coins, 1 key shown" into two requirements: 5 of "coin", which are taken away, and 1
    /// of "key", which is kept. The list is built at once, so a mistake is thrown here and not
    /// later. An empty text means no requirements.
    /// </summary>
    private static IReadOnlyList<TradeRequirement> Price(Placement placement, string text)
    {
        return [.. text.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(Read)];

        TradeRequirement Read(string part)
        {
            var match = Amount().Match(part);
            var name = match.Groups[2].Value;
            // The lookup is skipped when the pattern fails, so a bad form and an unknown item both
            // end as null and share one error. The name as written wins over the name without its
            // final "s", which keeps items findable whose names end in "s".
            var item = match.Success ? placement.Content.Find<Item>(name) ?? placement.Content.Find<Item>(name.TrimEnd('s')) : null;
            if (item is null) throw Wrong(placement, "price", "3 coins, 1 key");
            // The pattern has let through only 1 to 9999, so the parse neither fails nor
            // overflows.
            return new TradeRequirement(item, int.Parse(match.Groups[1].ValueSpan, System.Globalization.CultureInfo.InvariantCulture))
            {
                RemoveFromInventory = !match.Groups[3].Success,
            };
        }
    }

    /// <summary>
    /// Only builds the exception, so the call needs its own throw. It names the placement and its
    /// template, to help find the faulty entry in the map.
    /// </summary>
    private static MapException Wrong(Placement placement, string setting, string expected) => new(
        $"{placement.StoredName} ({placement.Plan.Template}): \"{setting}\" is \"{placement.Plan.Settings.Text(setting)}\", "
        + $"but something like \"{expected}\" was expected.");

    /// <summary>
    /// Group 1 is the amount, group 2 the name and group 3 the optional " shown". Blanks are free
    /// at both ends, which the part after a comma needs, but inside there must be exactly one: "3
    /// coins" with two fails.
    /// </summary>
    [GeneratedRegex(@"^\s*([1-9][0-9]{0,3}) ([a-z-]+)( shown)?\s*$")]
    private static partial Regex Amount();
}
