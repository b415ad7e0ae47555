using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The creatures and objects of the beach, under the names that its map uses.</summary>
public static class BeachTemplates
{
    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>("beach/octopus", placementContext => Octopus(placementContext.Definition.Cells));
        content.Add<ObjectTemplate>("beach/shell", _ => Ringing("beach/things/shell", BodyFactory.Feet + new Vector2(0, 0.2f)));
        // The waypoints are in the sea, where it swims after the player has woken it.
        content.Add<ObjectTemplate>("beach/sleeper",
            placementContext => CommonTemplates.Sleeper(placementContext, new Sleeper { Water = placementContext.Definition.Waypoints }));
        content.Add<ObjectTemplate>("beach/crab", Crab);
        content.Add<ObjectTemplate>("beach/urchin", placementContext => Urchin("beach/urchin", placementContext));
        content.Add<ObjectTemplate>("beach/jellyfish", placementContext => Jellyfish("beach/jellyfish", placementContext));
        content.Add<ObjectTemplate>("beach/lighthouse", Lighthouse);
        content.Add<ObjectTemplate>("beach/castle-wall", CastleWall);
        content.Add<ObjectTemplate>("beach/bottle", Bottle);
        content.Add<ObjectTemplate>("beach/bucket", Bucket);
        content.Add<ObjectTemplate>("beach/sand-heap", _ => BoardTemplates.MakeObstacle("beach/things/sand-heap"));
        content.Add<ObjectTemplate>("beach/gate", Gate);
        content.Add<ObjectTemplate>("beach/fish", Fish);
    }

    /// <summary>Creates a fish. It is visible only while it leaps, above the shores and below all pieces.</summary>
    private static GameObject Fish(PlacementContext placementContext) => new("Fish", new JumpingFish { Place = placementContext.Definition.Offset },
        new Puppet("beach/things/fish") { Order = CommonTemplates.SceneryOrder + 10 }, new Animator());

    /// <summary>Creates the octopus in its pool of two by two cells.</summary>
    private static GameObject Octopus(IReadOnlyList<Cell> pool) => new("Octopus", new BoardObjectRenderer(), new OctopusTune { Pool = pool })
    {
        new GameObject("Body", new Puppet("beach/octopus"), new Animator()) { Position = new Vector2(0, -50 / Units.PixelsPerUnit) },
    };

    /// <summary>Creates an object that hangs in a frame, behind the piece that stands below it, and rings.</summary>
    public static GameObject Ringing(string picture, Vector2 place) => new("Shell",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true }, new BoardObjectRenderer(), new RingingShell())
    {
        new GameObject("Body", new Puppet(picture), new Animator()) { Position = place },
    };

    private static GameObject Crab(PlacementContext placementContext)
    {
        var behavior = new PinchingCrab { Path = placementContext.Definition.Waypoints };
        return CommonTemplates.MakeCreature(placementContext, behavior, BodyFactory.Puppet("beach/crab", null, new Animator(
            new("Idle", "idle"),
            new("Move", "walk") { Then = "Idle" },
            new("Pinch", "pinch") { Then = "Idle" },
            new("Crown", "crown") { Then = "Idle", Speed = 1.3f },
            new("Hop", "hop") { Then = "Idle" }), new ChessPieceAnimator()), new KnockbackTrap());
    }

    /// <summary>Creates an urchin. With <c>out = false</c> it is hidden at first.</summary>
    public static GameObject Urchin(string drawing, PlacementContext placementContext)
    {
        var stands = placementContext.Definition.Settings.Flag("out", true);
        var behavior = new Urchin();
        AnimatorState[] states =
        [
            new("Idle", "idle"), new("Hidden", "hidden"), new("Rise", "rise") { Then = "Idle" }, new("Bow", "bow") { Then = "Hidden" },
            new("Boo", "boo") { Then = "Idle" }, new("Giggle", "giggle") { Then = "Idle" },
        ];
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Type, piece.Walkable, piece.Traversable) = (BoardPieceType.Interactive, true, true);
        return new GameObject("Urchin", piece, new BoardObjectRenderer(), behavior, new KnockbackTrap { IsArmed = stands, Alternates = true },
            new Saver(placementContext.StoredName))
        {
            BodyFactory.Puppet(drawing, null, new Animator(stands ? states : states.OrderBy(state => state.Name != "Hidden"))),
        };
    }

    /// <summary>Creates a jellyfish. It is small and low in its cell, so that a piece behind it stays visible.</summary>
    public static GameObject Jellyfish(string drawing, PlacementContext placementContext)
    {
        var behavior = new Jellyfish();
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Type, piece.Walkable, piece.IsKnownToPlayer) = (BoardPieceType.Interactive, true, true);
        var body = BodyFactory.Puppet(drawing, null, new Animator(
            new("Idle", "idle"), new("Duck", "duck") { Then = "Idle" }, new("Bounce", "bounce") { Then = "Idle" }));
        (body.Position, body.Scale) = (BodyFactory.Feet - new Vector2(0, 0.07f), new Vector2(0.8f));
        return new GameObject("Jellyfish", piece, new BoardObjectRenderer(), behavior, new KnockbackTrap())
        {
            body,
        };
    }

    private static GameObject Lighthouse(PlacementContext placementContext)
    {
        var behavior = new BehaviorLookout();
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.Rook]);
        return new GameObject("Lighthouse", piece, new BoardObjectRenderer(), behavior, new Lighthouse(), new LightBeams { Landscape = "beach" },
            CommonTemplates.MakeCaptureSaver(placementContext))
        {
            BodyFactory.Puppet("beach/lighthouse", null, new Animator(
                new("Idle", "idle"), new("Horn", "horn") { Then = "Idle" }, new("Caught", "caught"))),
        };
    }

    /// <summary>
    /// Creates a wall that connects to walls, doors and jails. The name of its picture has a digit for each side: left, right, above,
    /// below.
    /// </summary>
    private static GameObject CastleWall(PlacementContext placementContext)
    {
        Cell[] sides = [new(-1, 0), new(1, 0), new(0, 1), new(0, -1)];
        var joined = placementContext.Board.Objects
            .Where(one => one.Template is "beach/castle-wall" or "beach/door" or "beach/jail").Select(one => one.Cell).ToHashSet();
        var digits = sides.Select(side => joined.Contains(placementContext.Definition.Cell + side) ? '1' : '0');
        return BoardTemplates.MakeObstacle("beach/walls#wall-" + string.Concat(digits));
    }

    /// <summary>Creates a bottle with a picture of the rabbit in it.</summary>
    private static GameObject Bottle(PlacementContext placementContext) => new("Bottle",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true }, new BoardObjectRenderer(),
        new BoardPieceItem { Item = placementContext.Content.Get<Item>("rabbit-picture") }, CommonTemplates.MakeCaptureSaver(placementContext))
    {
        new GameObject("Body", new Puppet("beach/things/bottle"), new Animator())
        {
            Position = BodyFactory.Feet + new Vector2(0.21f, -0.06f),
            Scale = new Vector2(0.66f),
        },
    };

    /// <summary>Creates a bucket. The settings <c>on</c> and <c>tower</c> point to the jail and to a part of the wall.</summary>
    private static GameObject Bucket(PlacementContext placementContext)
    {
        var bucket = new FallingBucket();
        placementContext.Link("on", jail => bucket.AttachTo(jail.Get<BoardJail>()));
        placementContext.Link("tower", tower => bucket.Tower = tower);
        return new GameObject("Bucket", bucket, new Puppet("beach/things/bucket"), new Animator(new AnimatorState("On the head")));
    }

    /// <summary>
    /// Creates the last gate. The setting <c>hunt</c> names the battle board after which the rabbit runs home and appears behind the gate.
    /// </summary>
    private static GameObject Gate(PlacementContext placementContext)
    {
        var puppet = new Puppet("people/rabbit") { Without = ["shadow"] };
        puppet.Show("bandage", false);
        var rabbit = new GameObject("Rabbit", puppet, new Animator(new AnimatorState("Wave", "ears")), new Blinking())
        {
            Position = new Vector2(0, 0.24f),
            Scale = new Vector2(0.6f),
        };
        var gate = new KnockingGate { Friend = rabbit };
        placementContext.LinkBoard("hunt", board => gate.Hunt = board.Ruler as BattleRuler);
        return CommonTemplates.Gate("beach", placementContext, gate, rabbit);
    }
}
