using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>Who lives in the snow and what lies there, under the names that its map uses.</summary>
public static class SnowThings
{
    /// <summary>How high a creature wears its flower that is taller than a square is deep.</summary>
    private const float AtFeet = -0.22f;

    public static void AddTo(Catalogue content)
    {
        content.Add<ThingTemplate>("snow/sledge", Sledge);
        content.Add<ThingTemplate>("snow/sledge-run", _ => new Thing("Run", new BoardObjectRenderer { Layer = BoardLayer.GroundOver })
        {
            new Thing("Body", new Sprite("snow/things/sledge-run")) { Position = Standing.Feet },
        });
        content.Add<ThingTemplate>("snow/icicles", _ => BeachThings.Ringing("snow/things/bell", Standing.Feet));
        content.Add<ThingTemplate>("snow/penguin", Penguin);
        content.Add<ThingTemplate>("snow/seal", placement => BeachThings.Jellyfish("snow/seal", placement));
        content.Add<ThingTemplate>("snow/snowman", placement =>
        {
            var snowman = BeachThings.Urchin("snow/snowman", placement);
            snowman.Get<BoardObjectRenderer>().FlowerHeight = AtFeet;
            return snowman;
        });
        content.Add<ThingTemplate>("snow/night-bishop", NightBishop);
        content.Add<ThingTemplate>("snow/warm-wish", WarmWish);
        content.Add<ThingTemplate>("snow/adrift", Adrift);
        content.Add<ThingTemplate>("snow/last-gate", placement => EveryLandscape.Gate("snow", placement, new UnlockedGate()));
        foreach (var thing in (string[])["ice", "igloo"])
            content.Add<ThingTemplate>($"snow/{thing}", _ => BoardThings.InTheWay($"snow/things/{thing}"));
    }

    /// <summary>Its path is the run, from the square on which it stands to the other end.</summary>
    private static Thing Sledge(Placement placement) => new("Sledge",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardObjectRenderer(),
        new Sledge { Course = (placement.Plan.Cell, placement.Plan.Waypoints[0]) }, new Saver(placement.StoredName))
    {
        // It stands behind the piece that sits on it.
        new Thing("Body", new Puppet("snow/things/sled"), new Animator()) { Position = Standing.Feet + new Vector2(0, 0.04f) },
    };

    private static Thing Penguin(Placement placement)
    {
        var behavior = new WaltzingPenguin { Path = placement.Plan.Waypoints };
        return EveryLandscape.MakeCreature(placement, behavior, Standing.Puppet("snow/penguin", null, new Animator(
            new("Idle", "idle"), new("Move", "walk") { Then = "Idle" }, new("Slide", "slide") { Then = "Idle" }),
            new ChessPieceAnimator()), new SpringBack());
    }

    /// <summary>He looks along his slanted lines. A child who takes him finds his lantern.</summary>
    private static Thing NightBishop(Placement placement)
    {
        var behavior = new BehaviorLookout();
        var piece = EveryLandscape.Creature(placement, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.Bishop]);
        var body = Standing.Puppet("pieces/bishop", "night", new Animator(
            new("Idle", "idle"), new("Horn", "threaten") { Then = "Idle" }, new("Caught", "caught")));
        // It hangs on his crook.
        body.Add(new Thing("Lantern", new Sprite("items/lantern")) { Position = new Vector2(0.5f, 0.3f), Scale = new Vector2(0.5f) });
        return new Thing("Night bishop", piece, new BoardObjectRenderer(), behavior, new Lighthouse { Alarm = "check" }, new LightBeams { Landscape = "snow" },
            new BoardPieceItemSpawner { SpawnItem = placement.Content.Get<Item>("lantern") }, EveryLandscape.Gone(placement)) { body };
    }

    /// <summary>Its setting "on" points to the jail.</summary>
    private static Thing WarmWish(Placement placement)
    {
        var wish = new WarmWish("items/mitten") { Near = placement.Board.Navigation };
        placement.Link("on", jail => wish.Belong(jail.Get<BoardJail>()));
        return new Thing("Wish", wish);
    }

    /// <summary>He stands on a floe, which drifts to the end of its path.</summary>
    private static Thing Adrift(Placement placement) => new("Villain", new BoardObjectRenderer(),
        new Adrift { End = placement.Plan.Waypoints[0], Sensed = [.. placement.Plan.Sensed] }, new Saver(placement.StoredName))
    {
        new Thing("Body", new SortingGroup())
        {
            new Thing("Floe", new Sprite("snow/things/ice-sheet")) { Position = Standing.Feet },
            new Thing("Villain", new Puppet("people/villain") { Without = ["shadow"] }, new Animator(
                new("Idle", "idle"), new("Stamp", "stamp"), new("Enter", "enter") { Then = "Sulk" }, new("Sulk", "sulk")), new Blinking())
            {
                Position = Standing.Feet + new Vector2(0, 0.04f),
            },
        },
    };
}
