using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>Who lives on the beach and what lies there, under the names that its map uses.</summary>
public static class BeachThings
{
    public static void AddTo(Catalogue content)
    {
        content.Add<ThingTemplate>("beach/octopus", placement => Octopus(placement.Plan.Cells));
        content.Add<ThingTemplate>("beach/shell", _ => Ringing("beach/things/shell", Standing.Feet + new Vector2(0, 0.2f)));
        // Its waypoints lie in the sea: that is where it swims when the child has woken it.
        content.Add<ThingTemplate>("beach/sleeper",
            placement => EveryLandscape.Sleeper(placement, new Sleeper { Water = placement.Plan.Waypoints }));
        content.Add<ThingTemplate>("beach/crab", Crab);
        content.Add<ThingTemplate>("beach/urchin", placement => Urchin("beach/urchin", placement));
        content.Add<ThingTemplate>("beach/jellyfish", placement => Jellyfish("beach/jellyfish", placement));
        content.Add<ThingTemplate>("beach/lighthouse", Lighthouse);
        content.Add<ThingTemplate>("beach/castle-wall", CastleWall);
        content.Add<ThingTemplate>("beach/bottle", Bottle);
        content.Add<ThingTemplate>("beach/bucket", Bucket);
        content.Add<ThingTemplate>("beach/sand-heap", _ => BoardThings.InTheWay("beach/things/sand-heap"));
        content.Add<ThingTemplate>("beach/gate", Gate);
        content.Add<ThingTemplate>("beach/fish", Fish);
    }

    /// <summary>It is only seen while it leaps, above the shores and below all that stands on the boards.</summary>
    private static Thing Fish(Placement placement) => new("Fish", new JumpingFish { Place = placement.Plan.Offset },
        new Puppet("beach/things/fish") { Order = EveryLandscape.SceneryOrder + 10 }, new Animator());

    /// <summary>It sits in a pool of two by two squares.</summary>
    private static Thing Octopus(IReadOnlyList<Cell> pool) => new("Octopus", new BoardObjectRenderer(), new TuneKeeper { Pool = pool })
    {
        new Thing("Body", new Puppet("beach/octopus"), new Animator()) { Position = new Vector2(0, -50 / Units.PixelsPerUnit) },
    };

    /// <summary>It hangs in a frame, behind the piece that stands below it, and rings.</summary>
    public static Thing Ringing(string picture, Vector2 place)
    {
        var shell = new Thing("Shell", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            new BoardObjectRenderer(), new RingingShell())
        {
            new Thing("Body", new Puppet(picture), new Animator()) { Position = place },
        };
        return shell;
    }

    private static Thing Crab(Placement placement)
    {
        var behavior = new PinchingCrab { Path = placement.Plan.Waypoints };
        return EveryLandscape.MakeCreature(placement, behavior, Standing.Puppet("beach/crab", null, new Animator(
            new("Idle", "idle"),
            new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" },
            new("Pinch", "pinch") { Then = "Idle" },
            new("Crown", "crown") { Then = "Idle", Speed = 1.3f },
            new("Hop", "hop") { Then = "Idle" }), new ChessPieceAnimator()), new SpringBack());
    }

    /// <summary>"out = false" lets it start hidden.</summary>
    public static Thing Urchin(string drawing, Placement placement)
    {
        var stands = placement.Plan.Settings.Flag("out", true);
        var behavior = new Urchin();
        AnimatorState[] states =
        [
            new("Idle", "idle"), new("Hidden", "hidden"), new("Rise", "rise") { Then = "Idle" }, new("Bow", "bow") { Then = "Hidden" },
            new("Boo", "boo") { Then = "Idle" }, new("Giggle", "giggle") { Then = "Idle" },
        ];
        var piece = EveryLandscape.Creature(placement, behavior);
        (piece.Type, piece.Walkable, piece.Traversable) = (BoardPieceType.Interactive, true, true);
        return new Thing("Urchin", piece, new BoardObjectRenderer(), behavior, new SpringBack { IsTight = stands, Alternates = true },
            new Saver(placement.StoredName))
        {
            Standing.Puppet(drawing, null, new Animator(stands ? states : states.OrderBy(state => state.Name != "Hidden"))),
        };
    }

    /// <summary>It is small and swims low in its square, so that a piece behind it is seen.</summary>
    public static Thing Jellyfish(string drawing, Placement placement)
    {
        var behavior = new Jellyfish();
        var piece = EveryLandscape.Creature(placement, behavior);
        (piece.Type, piece.Walkable, piece.IsKnown) = (BoardPieceType.Interactive, true, true);
        var body = Standing.Puppet(drawing, null, new Animator(
            new("Idle", "idle"), new("Duck", "duck") { Then = "Idle" }, new("Bounce", "bounce") { Then = "Idle" }));
        (body.Position, body.Scale) = (Standing.Feet - new Vector2(0, 0.07f), new Vector2(0.8f));
        return new Thing("Jellyfish", piece, new BoardObjectRenderer(), behavior, new SpringBack())
        {
            body,
        };
    }

    private static Thing Lighthouse(Placement placement)
    {
        var behavior = new BehaviorLookout();
        var piece = EveryLandscape.Creature(placement, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.Rook]);
        return new Thing("Lighthouse", piece, new BoardObjectRenderer(), behavior, new Lighthouse(), new LightBeams { Landscape = "beach" },
            EveryLandscape.Gone(placement))
        {
            Standing.Puppet("beach/lighthouse", null, new Animator(
                new("Idle", "idle"), new("Horn", "horn") { Then = "Idle" }, new("Caught", "caught"))),
        };
    }

    /// <summary>Joins walls, doors and jails at its four sides. The names of its pictures tell where: left, right, above, below.</summary>
    private static Thing CastleWall(Placement placement)
    {
        Cell[] sides = [new(-1, 0), new(1, 0), new(0, 1), new(0, -1)];
        var joined = placement.Board.Things
            .Where(one => one.Template is "beach/castle-wall" or "beach/door" or "beach/jail").Select(one => one.Cell).ToHashSet();
        var signs = sides.Select(side => joined.Contains(placement.Plan.Cell + side) ? '1' : '0');
        return BoardThings.InTheWay("beach/walls#wall-" + string.Concat(signs));
    }

    /// <summary>With a picture of the rabbit in it.</summary>
    private static Thing Bottle(Placement placement) => new("Bottle",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true }, new BoardObjectRenderer(),
        new BoardPieceItem { Item = placement.Content.Get<Item>("rabbit-picture") }, EveryLandscape.Gone(placement))
    {
        new Thing("Body", new Puppet("beach/things/bottle"), new Animator())
        {
            Position = Standing.Feet + new Vector2(0.21f, -0.06f),
            Scale = new Vector2(0.66f),
        },
    };

    /// <summary>Its settings "on" and "tower" point to the jail and to a piece of the wall.</summary>
    private static Thing Bucket(Placement placement)
    {
        var bucket = new FallingBucket();
        placement.Link("on", jail => bucket.SitOn(jail.Get<BoardJail>()));
        placement.Link("tower", tower => bucket.Tower = tower);
        return new Thing("Bucket", bucket, new Puppet("beach/things/bucket"), new Animator(new AnimatorState("On the head")));
    }

    /// <summary>Its setting "hunt" names the board at whose end the rabbit runs home, and comes out behind the gate.</summary>
    private static Thing Gate(Placement placement)
    {
        var puppet = new Puppet("people/rabbit") { Without = ["shadow"] };
        puppet.Show("bandage", false);
        var rabbit = new Thing("Rabbit", puppet, new Animator(new AnimatorState("Wave", "ears")), new Blinking())
        {
            Position = new Vector2(0, 0.24f),
            Scale = new Vector2(0.6f),
        };
        var gate = new KnockingGate { Friend = rabbit };
        placement.LinkBoard("hunt", board => gate.Hunt = board.Ruler as BattleRuler);
        return EveryLandscape.Gate("beach", placement, gate, rabbit);
    }
}
