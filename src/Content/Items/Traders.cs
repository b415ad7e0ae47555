using System.Numerics;
using System.Text.RegularExpressions;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// Doors and jails, and the places where they are paid. A map gives them their price: <c>price = 3 coins</c> or
/// <c>price = 5 coins, 1 key</c>.
/// </summary>
public static partial class Traders
{
    private static readonly BoardLayer Plates = BoardLayer.GroundOver;

    /// <summary>From the foot of a door to its lock.</summary>
    private static readonly Vector2 Lock = Standing.Feet + new Vector2(0, 27 / Units.PixelsPerUnit);

    public static void Install(Catalogue content)
    {
        foreach (var place in Grounds.Places)
        {
            content.Add<ThingTemplate>($"{place}/door", placement => Door(place, placement));
            content.Add<ThingTemplate>($"{place}/jail", placement => Jail(place, placement));
            for (var price = 2; price <= 3; price++)
            {
                var picture = $"{place}/things/price-{price}";
                content.Add<ThingTemplate>($"{place}/price-{price}", placement => Spot(picture, placement));
            }
        }
    }

    private static Thing Door(string place, Placement placement)
    {
        var payment = new Thing("Lock") { Position = Lock };
        return new Thing("Door",
            new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardDoor { Payments = Price(placement), TradeMultiplicity = 1, PaymentRoot = payment },
            new Saver(placement.StoredName))
        {
            Standing.Body(new Puppet($"{place}/things/door"), BoardDoor.States()),
            payment,
        };
    }

    /// <summary>Its setting "prisoner" names the piece in it.</summary>
    private static Thing Jail(string place, Placement placement)
    {
        var prisoner = placement.Content.Get<Item>(placement.Plan.Settings.Text("prisoner", "rook"));
        var payment = new Thing("Lock") { Position = Lock };
        var cell = new Thing("Prisoner", new Puppet($"pieces/{prisoner.Name}") { Without = ["shadow"] },
            ChessPieceAnimator.States(), new Blinking(), new ChessPieceAnimator()) { Scale = new Vector2(0.6f), Position = new Vector2(0, 0.05f) };
        var body = new Thing("Body", new SortingGroup(), BoardDoor.States())
        {
            new Thing("Back", new Puppet($"{place}/things/jail") { Only = ["shadow", "back"] }),
            cell,
            new Thing("Front", new Puppet($"{place}/things/jail") { Without = ["shadow", "back"] }),
        };
        body.Position = Standing.Feet;
        return new Thing("Jail",
            new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardJail { Payments = Price(placement), Sells = [new TradeOutput(prisoner)], TradeMultiplicity = 1, PaymentRoot = payment, SellRoot = cell },
            new Saver(placement.StoredName))
        {
            body,
            payment,
        };
    }

    private static Thing Spot(string picture, Placement placement)
    {
        var spot = new BoardTradingSpot { RelativePositions = Near(placement) };
        placement.Link("trader", trader => spot.Trader = trader.Get<BoardTrader>());
        return new Thing("Price", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardObjectRenderer { Layer = Plates }, spot)
        {
            Standing.Body(new Sprite(picture)),
        };
    }

    /// <summary>Two squares away the child sees the price, unless the map says where.</summary>
    private static IReadOnlyList<Cell> Near(Placement placement)
    {
        var here = placement.Plan.Cell;
        if (placement.Plan.Sensed.Count > 0) return [.. placement.Plan.Sensed.Select(cell => cell - here)];
        return [.. Enumerable.Range(-2, 5).SelectMany(x => Enumerable.Range(-2, 5).Select(y => new Cell(x, y)))];
    }

    private static IReadOnlyList<TradeRequirement> Price(Placement placement)
    {
        var text = placement.Plan.Settings.Text("price");
        return [.. text.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(Read)];

        TradeRequirement Read(string part)
        {
            var match = Amount().Match(part);
            var name = match.Groups[2].Value;
            var item = match.Success ? placement.Content.Find<Item>(name) ?? placement.Content.Find<Item>(name.TrimEnd('s')) : null;
            if (item is null) throw new MapException($"{placement.StoredName} ({placement.Plan.Template}): the price \"{text}\" was expected to be like \"3 coins, 1 key\".");
            return new TradeRequirement(item, int.Parse(match.Groups[1].ValueSpan, System.Globalization.CultureInfo.InvariantCulture));
        }
    }

    [GeneratedRegex(@"^\s*([1-9][0-9]{0,3}) ([a-z-]+)\s*$")]
    private static partial Regex Amount();
}
