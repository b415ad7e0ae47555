using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>Who lives round the castle and what stands there, under the names that its map uses.</summary>
public static class CastleThings
{
    public static void AddTo(Catalogue content)
    {
        content.Add<ThingTemplate>("castle/bell", Bell);
        content.Add<ThingTemplate>("castle/star", _ => new Thing("Star", new BoardObjectRenderer { Layer = BoardLayer.GroundOver }, new BellStar())
        {
            new Thing("Body", new Puppet("castle/things/star"), new Animator()) { Position = Standing.Feet },
        });
        content.Add<ThingTemplate>("castle/drawbridge", Drawbridge);
        content.Add<ThingTemplate>("castle/contrary-spikes", ContrarySpikes);
        content.Add<ThingTemplate>("castle/guard", Guard);
        content.Add<ThingTemplate>("castle/sleepwalker", Sleepwalker);
        content.Add<ThingTemplate>("castle/mouse", Mouse);
        content.Add<ThingTemplate>("castle/bystander", Bystander);
        content.Add<ThingTemplate>("castle/night-queen", NightQueen);
        content.Add<ThingTemplate>("castle/garden-gate", GardenGate);
        content.Add<ThingTemplate>("castle/barrel", _ => BoardThings.InTheWay("castle/things/barrel"));
        content.Add<ThingTemplate>("castle/villain", Villain);
        content.Add<ThingTemplate>("castle/friend", Friend);
        foreach (var thing in (string[])["flag-day", "flag-night"])
            content.Add<ThingTemplate>($"castle/{thing}", placement => Decoration($"castle/things/{thing}", placement));
        content.Add<ThingTemplate>("castle/floating-villain", FloatingVillain);
        content.Add<ThingTemplate>("castle/swan", Swan);
    }

    /// <summary>Its setting "note" is its place in the scale, from 1 to 8. It hangs behind the piece that stands below it.</summary>
    private static Thing Bell(Placement placement) => new("Bell",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
        new BoardObjectRenderer { WearsFlower = true, FlowerHeight = -0.15f },
        new Bell { Note = placement.Plan.Settings.Int("note", 1) }, new Saver(placement.StoredName))
    {
        new Thing("Body", new Puppet("castle/things/bell"), new Animator()) { Position = Standing.Feet + new Vector2(0, 0.2f) },
    };

    /// <summary>Comes down after so many "bells".</summary>
    private static Thing Drawbridge(Placement placement) => new("Drawbridge",
        new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer { Layer = BoardLayer.GroundOver },
        new Drawbridge { Bells = placement.Plan.Settings.Int("bells", 1) })
    {
        new Thing("Body", new Puppet("castle/things/bridge-column"), new Animator(new("Closed", "close"), new("Open", "open")))
        {
            Position = Standing.Feet,
        },
    };

    /// <summary>They come out and go in as the child's piece sets off on their board. "out = true" lets them start outside.</summary>
    private static Thing ContrarySpikes(Placement placement)
    {
        var isOut = placement.Plan.Settings.Flag("out");
        var behavior = new Urchin();
        AnimatorState[] states =
        [
            new("Idle"), new("Hidden", "hidden"), new("Rise", "open") { Then = "Idle" }, new("Bow", "close") { Then = "Hidden" },
            new("Boo") { Then = "Idle" }, new("Giggle") { Then = "Idle" },
        ];
        var piece = EveryLandscape.Creature(placement, behavior);
        (piece.Type, piece.Walkable) = (BoardPieceType.Interactive, true);
        return new Thing("Spikes", piece, new BoardObjectRenderer(), behavior, new SpringBack { IsTight = isOut, Alternates = true },
            new Saver(placement.StoredName))
        {
            new Thing("Body", new Puppet("castle/things/spikes"),
                new Animator(isOut ? states : states.OrderBy(state => state.Name != "Hidden")))
            {
                Position = Standing.Feet,
            },
        };
    }

    /// <summary>His "path" leads to the end of his beat.</summary>
    private static Thing Guard(Placement placement)
    {
        var behavior = new Guard { Beat = (placement.Plan.Cell, placement.Plan.Waypoints[0]) };
        var piece = EveryLandscape.Creature(placement, behavior);
        piece.Eatable = true;
        return new Thing("Guard", piece, new BoardObjectRenderer(), StepsAside(placement), behavior, new LightBeams { Landscape = "castle" },
            new BoardPieceEnemy(), EveryLandscape.Gone(placement))
        {
            Standing.Puppet("castle/guard", null, new Animator(
                new("Idle", "idle"), new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" },
                new("Shut", "shut") { Then = "Blind" }, new("Blind"), new("Look", "look") { Then = "Idle" }, new("Caught", "caught")),
                new ChessPieceAnimator()),
        };
    }

    private static Thing Sleepwalker(Placement placement)
    {
        var behavior = new Sleepwalker();
        var piece = EveryLandscape.Creature(placement, behavior);
        piece.Type = Content.Sleepwalker.Kind;
        return new Thing("Sleepwalker", piece, new BoardObjectRenderer(), behavior, new BoardPieceEnemy(), new Saver(placement.StoredName))
        {
            Standing.Puppet("castle/ghost", null, new Animator(
                new("Idle", "idle"), new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" }, new("Boo", "boo") { Then = "Idle" }),
                new ChessPieceAnimator()),
        };
    }

    /// <summary>She runs along her "path", square by square, and holds what her setting "item" names.</summary>
    private static Thing Mouse(Placement placement)
    {
        var behavior = new Mouse { Path = placement.Plan.Waypoints };
        var item = placement.Content.Get<Item>(placement.Plan.Settings.Text("item", "key"));
        var piece = EveryLandscape.Creature(placement, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.King]);
        var body = Standing.Puppet("castle/mouse", null, new Animator(
            new("Idle", "idle"), new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" }, new("Caught", "caught")), new ChessPieceAnimator());
        body.Child("Body")!.Add(new Thing("Item", new Sprite($"items/{item.Name}") { Origin = item.Foot })
        {
            Position = new Vector2(0.3f, 0.2f),
            Scale = new Vector2(0.5f),
        });
        return new Thing("Mouse", piece, new BoardObjectRenderer(), StepsAside(placement), behavior,
            new BoardPieceItemSpawner { SpawnItem = item }, new BoardPieceEnemy(), EveryLandscape.Gone(placement)) { body };
    }

    /// <summary>Its setting "aside" points to the bystander that it becomes when it is taken.</summary>
    private static SteppingAside StepsAside(Placement placement)
    {
        var aside = new SteppingAside();
        placement.Link("aside", place =>
        {
            aside.Place = place.Get<Bystander>();
            aside.Place.Before = aside.Thing;
        });
        return aside;
    }

    /// <summary>Where a piece stands that was taken: "who = guard".</summary>
    private static Thing Bystander(Placement placement)
    {
        var who = placement.Plan.Settings.Text("who");
        // In front of the wall at whose foot somebody may land.
        return new Thing("Bystander", new BoardObjectRenderer { Layer = BoardLayer.Pieces }, new Bystander { Greeting = who == "guard" ? "salute" : "squeak" })
        {
            new Thing("Body", new Puppet($"castle/{who}"), new Animator(), new Blinking()) { Position = placement.Plan.Offset },
        };
    }

    /// <summary>She looks in all directions of a queen.</summary>
    private static Thing NightQueen(Placement placement)
    {
        var behavior = new BehaviorLookout();
        var piece = EveryLandscape.Creature(placement, behavior);
        var thing = new Thing("Night queen", piece, new BoardPieceRenderer(), behavior, new NightWatch(), new GoingToBed(),
            EveryLandscape.Gone(placement));
        piece.Configure(placement.Content.Get<BoardPieceConfig>("white q"));
        return thing;
    }

    /// <summary>Its setting "fight" names the field that it belongs to. It stands at the back of its square, so that there is room before it.</summary>
    private static Thing GardenGate(Placement placement)
    {
        var gate = new GardenGate();
        placement.LinkBoard("fight", board => gate.Fight = (BattleRuler)board.Ruler!);
        return new Thing("Garden gate", new BoardObjectRenderer(), gate)
        {
            new Thing("Body", new Puppet("castle/things/garden-gate"), Content.GardenGate.States())
            {
                Position = Standing.Feet + new Vector2(0, 0.42f),
            },
        };
    }

    /// <summary>
    /// Watches the last battle from the edge; its setting "battle" names the field. He is what makes this place his fortress.
    /// </summary>
    private static Thing Villain(Placement placement)
    {
        // Once he has lost he gives in, and is glad of another game.
        var animator = new Animator(
            new("Idle", "idle"), new("Ha", "enter") { While = "Angry" }, new("Gives in", "give-in") { While = "Sad" });
        var fortress = new Fortress { VillainAnimator = animator, VillainAfterwards = animator };
        placement.LinkBoard("battle", board => fortress.FinalBattle = (BattleRuler)board.Ruler!);
        return new Thing("Fortress", fortress, new BoardObjectRenderer(), new SoreLoser(), new Saver(placement.StoredName))
        {
            new Thing("Body", new Puppet("people/villain"), animator, new Blinking()) { Position = placement.Plan.Offset },
        };
    }

    /// <summary>One of the king's "piece"s, who comes when the last battle is won. Its setting "after" points to the villain.</summary>
    private static Thing Friend(Placement placement)
    {
        var piece = new BoardPiece { Type = BoardPieceType.Interactive };
        var kind = placement.Plan.Settings.Text("piece", "rook");
        var teammate = new Teammate { PieceName = ChessUtils.ExtractPieceId(kind) };
        placement.Link("after", villain =>
        {
            teammate.Fortress = villain.Get<Fortress>();
            teammate.Fortress.KingsTeam.Add(piece);
        });
        return new Thing("Friend", piece, new BoardObjectRenderer(), teammate)
        {
            Standing.Puppet($"pieces/{kind}", null, ChessPieceAnimator.States(),
                new ChessPieceAnimator(), new BoardPieceOutfitter()),
        };
    }

    /// <summary>Its settings "before" and "after" point to the villain, if it is there only before or after his battle was won.</summary>
    private static Thing Decoration(string picture, Placement placement)
    {
        var thing = EveryLandscape.Decoration(picture, placement.Plan);
        placement.Link("before", villain => villain.Get<Fortress>().ThereBefore.Add(thing));
        placement.Link("after", villain => villain.Get<Fortress>().ThereAfterwards.Add(thing));
        return thing;
    }

    /// <summary>It loves music, and lies on the water.</summary>
    private static Thing Swan(Placement placement)
    {
        var swan = EveryLandscape.Decoration("castle/things/swan", placement.Plan);
        swan.Add(new MusicLover());
        return swan;
    }

    /// <summary>Drifts along its "path", and scolds.</summary>
    private static Thing FloatingVillain(Placement placement) => new("Floating villain", new BoardObjectRenderer(),
        new DriftingBy { Path = placement.Plan.Waypoints })
    {
        new Thing("Body", new SortingGroup())
        {
            new Thing("Floe", new Puppet("snow/things/floe"), new Animator()),
            new Thing("Villain", new Puppet("people/villain") { Without = ["shadow"] }, new Animator(new AnimatorState("Sulk", "sulk")),
                new Blinking()) { Scale = new Vector2(0.8f), Position = new Vector2(0, 0.12f) },
        },
    };
}
