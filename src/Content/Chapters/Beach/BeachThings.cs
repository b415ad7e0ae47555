using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>Who lives on the beach and what lies there, under the names that its map uses.</summary>
public static class BeachThings
{
    /// <summary>From the drawing of a character to units of the world.</summary>
    private const float PuppetSize = 0.45f / Units.PixelsPerUnit;

    /// <summary>Above the edges of boards, and below the mist before the horizon.</summary>
    private static readonly int SceneryOrder = BoardLayer.Edges.SortingOrder + 2;

    /// <summary>What can stand on land without squares, by the place to which it belongs.</summary>
    private static readonly (string Place, string[] Things)[] SceneryOf =
    [
        ("beach", ["palm-1", "palm-2", "sandcastle", "parasol", "ball", "shells", "sea-grass", "rock-2"]),
        ("meadow", ["tree-1", "tree-2", "bush-1", "bush-2", "tulips-1", "tulips-2"]),
    ];

    public static void Install(Catalogue content)
    {
        content.Add<ThingTemplate>("beach/octopus", placement => Octopus(placement.Plan.Cells));
        content.Add<ThingTemplate>("beach/shell", _ => Shell());
        content.Add<ThingTemplate>("beach/sleeper", Sleeper);
        content.Add<ThingTemplate>("beach/crab", Crab);
        content.Add<ThingTemplate>("beach/urchin", Urchin);
        content.Add<ThingTemplate>("beach/jellyfish", Jellyfish);
        content.Add<ThingTemplate>("beach/lighthouse", Lighthouse);
        content.Add<ThingTemplate>("beach/castle-wall", CastleWall);
        content.Add<ThingTemplate>("beach/bottle", Bottle);
        content.Add<ThingTemplate>("beach/bucket", Bucket);
        content.Add<ThingTemplate>("beach/tall-grass", TallGrass);
        content.Add<ThingTemplate>("beach/sand-heap", _ => BoardThings.InTheWay("beach/things/sand-heap"));
        content.Add<ThingTemplate>("beach/gate", Gate);
        foreach (var thing in (string[])["boat", "reef", "starfish", "sea-grass", "driftwood", "flag-day", "flag-night", "buoy"])
            content.Add<ThingTemplate>($"beach/{thing}", placement => Decoration($"beach/things/{thing}", placement.Plan));
        content.Add<ThingTemplate>("beach/fish", Fish);
        foreach (var (place, things) in SceneryOf)
        {
            foreach (var thing in things)
                content.Add<ThingTemplate>($"scenery/{place}/{thing}", placement => Scenery($"{place}/things/{thing}", placement.Plan));
        }
    }

    /// <summary>Stands on land on which nobody can go, and is painted with the ground.</summary>
    private static Thing Scenery(string picture, ThingPlan plan) => new(picture)
    {
        new Thing("Picture", new Sprite(picture) { Order = SceneryOrder, Still = true })
        {
            Position = plan.Offset,
            Scale = new Vector2(plan.Settings.Float("size", 1)),
        },
    };

    /// <summary>It is only seen while it leaps, above the shores and below all that stands on the boards.</summary>
    private static Thing Fish(Placement placement) => new("Fish", new JumpingFish { Place = placement.Plan.Offset },
        new Puppet("beach/things/fish") { Order = SceneryOrder + 10 }, new Animator());

    /// <summary>It sits in a pool of two by two squares.</summary>
    private static Thing Octopus(IReadOnlyList<Cell> pool) => new("Octopus", new BoardObjectRenderer(), new TuneKeeper { Pool = pool })
    {
        new Thing("Body", new Puppet("beach/octopus"), new Animator()) { Position = new Vector2(0, -50 / Units.PixelsPerUnit) },
    };

    /// <summary>Stands exactly where the designer put it. Its setting "size" makes it smaller or larger.</summary>
    private static Thing Decoration(string picture, ThingPlan plan) => new(picture, new BoardObjectRenderer())
    {
        new Thing("Body", new Puppet(picture), new Animator(), new OffsetCycleOnStart())
        {
            Position = plan.Offset,
            Scale = new Vector2(plan.Settings.Float("size", 1)),
        },
    };

    /// <summary>It hangs in a frame, behind whoever stands below it, and rings.</summary>
    private static Thing Shell()
    {
        var shell = new Thing("Shell", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            new BoardObjectRenderer(), new RingingShell())
        {
            new Thing("Body", new Puppet("beach/things/shell"), new Animator()) { Position = Standing.Feet + new Vector2(0, 0.2f) },
        };
        return shell;
    }

    /// <summary>Its waypoints lie in the sea: that is where it swims when somebody has woken it.</summary>
    private static Thing Sleeper(Placement placement)
    {
        var body = Standing.Puppet("pieces/pawn", "night", new Animator(new AnimatorState("Idle", "idle")));
        foreach (var puppet in body.AllBelow<Puppet>(asleepToo: true)) puppet.Show("lids");
        body.Find<Blinking>()?.Remove();
        // It hangs on the nose, before the face.
        var head = body.Child("Body")!;
        head.Add(new SortingGroup());
        head.Add(new Thing("Bubble", new Puppet("beach/bubble"), new Animator()) { Position = new Vector2(0, 112) * PuppetSize });
        return new Thing("Sleeper", new BoardPiece { Type = BoardPieceType.Chess, Team = ChessPieces.WhiteTeam, Eatable = true },
            new BoardObjectRenderer(), new Sleeper { Water = placement.Plan.Waypoints }, Gone(placement))
        {
            body,
        };
    }

    private static Thing Crab(Placement placement)
    {
        var behavior = new PinchingCrab { Path = placement.Plan.Waypoints };
        return new Thing("Crab", Creature(placement, behavior), new BoardObjectRenderer(), behavior, new SpringBack())
        {
            Standing.Puppet("beach/crab", null, new Animator(
                new("Idle", "idle"),
                new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" },
                new("Pinch", "pinch") { Then = "Idle" },
                new("Crown", "crown") { Then = "Idle", Speed = 1.3f },
                new("Hop", "hop") { Then = "Idle" }), new ChessPieceAnimator()),
        };
    }

    /// <summary>"out = false" lets it start hidden.</summary>
    private static Thing Urchin(Placement placement)
    {
        var stands = placement.Plan.Settings.Flag("out", true);
        var behavior = new Urchin();
        AnimatorState[] states =
        [
            new("Idle", "idle"), new("Hidden", "hidden"), new("Rise", "rise") { Then = "Idle" }, new("Bow", "bow") { Then = "Hidden" },
            new("Boo", "boo") { Then = "Idle" }, new("Giggle", "giggle") { Then = "Idle" },
        ];
        var piece = Creature(placement, behavior);
        (piece.Type, piece.Walkable, piece.Traversable) = (BoardPieceType.Interactive, true, true);
        return new Thing("Urchin", piece, new BoardObjectRenderer(), behavior, new SpringBack { IsTight = stands, Alternates = true })
        {
            Standing.Puppet("beach/urchin", null, new Animator(stands ? states : states.OrderBy(state => state.Name != "Hidden"))),
        };
    }

    /// <summary>It is small and swims low in its square, so that whoever stands behind it is seen.</summary>
    private static Thing Jellyfish(Placement placement)
    {
        var behavior = new Jellyfish();
        var piece = Creature(placement, behavior);
        (piece.Type, piece.Walkable, piece.IsKnown) = (BoardPieceType.Interactive, true, true);
        var body = Standing.Puppet("beach/jellyfish", null, new Animator(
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
        var piece = Creature(placement, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.Rook]);
        return new Thing("Lighthouse", piece, new BoardObjectRenderer(), behavior, new Lighthouse(), new LightBeams { Place = "beach" },
            Gone(placement))
        {
            Standing.Puppet("beach/lighthouse", null, new Animator(
                new("Idle", "idle"), new("Horn", "horn") { Then = "Idle" }, new("Caught", "caught"))),
        };
    }

    /// <summary>Whoever has been taken stays away, also the next time that the child plays.</summary>
    private static Saver Gone(Placement placement) => new(placement.StoredName) { SaveActiveSelf = true };

    /// <summary>It belongs to the other side, can't be taken, and only minds who is on its own board, or on what it senses.</summary>
    private static BoardPiece Creature(Placement placement, BoardPieceBehavior behavior) => new()
    {
        Type = BoardPieceType.Chess,
        Team = ChessPieces.WhiteTeam,
        Behaviors = new() { SubBehaviors = [behavior] },
        Sensor = new AreaSensor(placement.Plan.Sensed.Count > 0 ? placement.Plan.Sensed : placement.Board.Navigation),
    };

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
        new BoardPieceItem { Item = placement.Content.Get<Item>("rabbit-picture") }, Gone(placement))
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

    /// <summary>They stand two squares apart, and every other one is seen in a mirror.</summary>
    private static Thing TallGrass(Placement placement)
    {
        var body = Standing.Body(new Puppet("beach/things/tall-grass"), new Animator());
        if ((placement.Plan.Cell.X + placement.Plan.Cell.Y) / 2 % 2 != 0) body.Scale = new Vector2(-1, 1);
        return new Thing("Grass", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new RustlingGrass()) { body };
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
        var body = new Thing("Body", new SortingGroup(), new Animator(new AnimatorState("Shut")))
        {
            new Thing("Behind", new Puppet("beach/things/gate") { Only = ["shadow", "frame", "view"] }),
            rabbit,
            new Thing("Before", new Puppet("beach/things/gate") { Only = ["wing-left", "wing-right", "leaves"] }),
        };
        body.Position = Standing.Feet;
        return new Thing("Gate", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(), gate,
            new Saver(placement.StoredName)) { body };
    }
}
