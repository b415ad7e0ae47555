using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>Who lives round the castle and what stands there, under the names that its map uses.</summary>
public static class CastleTemplates
{
    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>("castle/bell", Bell);
        content.Add<ObjectTemplate>("castle/star", _ => new GameObject("Star", new BoardObjectRenderer { Layer = BoardLayer.GroundOver }, new BellStar())
        {
            new GameObject("Body", new Puppet("castle/things/star"), new Animator()) { Position = BodyFactory.Feet },
        });
        content.Add<ObjectTemplate>("castle/drawbridge", Drawbridge);
        content.Add<ObjectTemplate>("castle/contrary-spikes", ContrarySpikes);
        content.Add<ObjectTemplate>("castle/guard", Guard);
        content.Add<ObjectTemplate>("castle/sleepwalker", Sleepwalker);
        content.Add<ObjectTemplate>("castle/mouse", Mouse);
        content.Add<ObjectTemplate>("castle/bystander", Bystander);
        content.Add<ObjectTemplate>("castle/night-queen", NightQueen);
        content.Add<ObjectTemplate>("castle/garden-gate", GardenGate);
        content.Add<ObjectTemplate>("castle/barrel", _ => BoardTemplates.InTheWay("castle/things/barrel"));
        content.Add<ObjectTemplate>("castle/villain", Villain);
        content.Add<ObjectTemplate>("castle/friend", Friend);
        foreach (var thing in (string[])["flag-day", "flag-night"])
            content.Add<ObjectTemplate>($"castle/{thing}", placementContext => Decoration($"castle/things/{thing}", placementContext));
        content.Add<ObjectTemplate>("castle/floating-villain", FloatingVillain);
        content.Add<ObjectTemplate>("castle/swan", Swan);
    }

    /// <summary>Its setting "note" is its place in the scale, from 1 to 8. It hangs behind the piece that stands below it.</summary>
    private static GameObject Bell(PlacementContext placementContext) => new("Bell",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
        new BoardObjectRenderer { ShowsMarkerOnTop = true, MarkerHeight = -0.15f },
        new Bell { Note = placementContext.Plan.Settings.Int("note", 1) }, new Saver(placementContext.StoredName))
    {
        new GameObject("Body", new Puppet("castle/things/bell"), new Animator()) { Position = BodyFactory.Feet + new Vector2(0, 0.2f) },
    };

    /// <summary>Comes down after so many "bells".</summary>
    private static GameObject Drawbridge(PlacementContext placementContext) => new("Drawbridge",
        new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer { Layer = BoardLayer.GroundOver },
        new Drawbridge { Bells = placementContext.Plan.Settings.Int("bells", 1) })
    {
        new GameObject("Body", new Puppet("castle/things/bridge-column"), new Animator(new("Closed", "close"), new("Open", "open")))
        {
            Position = BodyFactory.Feet,
        },
    };

    /// <summary>They come out and go in as the child's piece sets off on their board. "out = true" lets them start outside.</summary>
    private static GameObject ContrarySpikes(PlacementContext placementContext)
    {
        var isOut = placementContext.Plan.Settings.Flag("out");
        var behavior = new Urchin();
        AnimatorState[] states =
        [
            new("Idle"), new("Hidden", "hidden"), new("Rise", "open") { Then = "Idle" }, new("Bow", "close") { Then = "Hidden" },
            new("Boo") { Then = "Idle" }, new("Giggle") { Then = "Idle" },
        ];
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Type, piece.Walkable) = (BoardPieceType.Interactive, true);
        return new GameObject("Spikes", piece, new BoardObjectRenderer(), behavior, new KnockbackTrap { IsArmed = isOut, Alternates = true },
            new Saver(placementContext.StoredName))
        {
            new GameObject("Body", new Puppet("castle/things/spikes"),
                new Animator(isOut ? states : states.OrderBy(state => state.Name != "Hidden")))
            {
                Position = BodyFactory.Feet,
            },
        };
    }

    /// <summary>His "path" leads to the end of his beat.</summary>
    private static GameObject Guard(PlacementContext placementContext)
    {
        var behavior = new Guard { Beat = (placementContext.Plan.Cell, placementContext.Plan.Waypoints[0]) };
        var piece = CommonTemplates.Creature(placementContext, behavior);
        piece.Eatable = true;
        return new GameObject("Guard", piece, new BoardObjectRenderer(), StepsAside(placementContext), behavior, new LightBeams { Landscape = "castle" },
            new BoardPieceEnemy(), CommonTemplates.Gone(placementContext))
        {
            BodyFactory.Puppet("castle/guard", null, new Animator(
                new("Idle", "idle"), new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" },
                new("Shut", "shut") { Then = "Blind" }, new("Blind"), new("Look", "look") { Then = "Idle" }, new("Caught", "caught")),
                new ChessPieceAnimator()),
        };
    }

    private static GameObject Sleepwalker(PlacementContext placementContext)
    {
        var behavior = new Sleepwalker();
        var piece = CommonTemplates.Creature(placementContext, behavior);
        piece.Type = Content.Sleepwalker.Kind;
        return new GameObject("Sleepwalker", piece, new BoardObjectRenderer(), behavior, new BoardPieceEnemy(), new Saver(placementContext.StoredName))
        {
            BodyFactory.Puppet("castle/ghost", null, new Animator(
                new("Idle", "idle"), new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" }, new("Boo", "boo") { Then = "Idle" }),
                new ChessPieceAnimator()),
        };
    }

    /// <summary>She runs along her "path", square by square, and holds what her setting "item" names.</summary>
    private static GameObject Mouse(PlacementContext placementContext)
    {
        var behavior = new Mouse { Path = placementContext.Plan.Waypoints };
        var item = placementContext.Content.Get<Item>(placementContext.Plan.Settings.Text("item", "key"));
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.King]);
        var body = BodyFactory.Puppet("castle/mouse", null, new Animator(
            new("Idle", "idle"), new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" }, new("Caught", "caught")), new ChessPieceAnimator());
        body.Child("Body")!.Add(new GameObject("Item", new Sprite($"items/{item.Name}") { Origin = item.Foot })
        {
            Position = new Vector2(0.3f, 0.2f),
            Scale = new Vector2(0.5f),
        });
        return new GameObject("Mouse", piece, new BoardObjectRenderer(), StepsAside(placementContext), behavior,
            new BoardPieceItemSpawner { SpawnItem = item }, new BoardPieceEnemy(), CommonTemplates.Gone(placementContext)) { body };
    }

    /// <summary>Its setting "aside" points to the bystander that it becomes when it is taken.</summary>
    private static StepAsideAnimator StepsAside(PlacementContext placementContext)
    {
        var aside = new StepAsideAnimator();
        placementContext.Link("aside", place =>
        {
            aside.Place = place.Get<Bystander>();
            aside.Place.Before = aside.GameObject;
        });
        return aside;
    }

    /// <summary>Where a piece stands that was taken: "who = guard".</summary>
    private static GameObject Bystander(PlacementContext placementContext)
    {
        var who = placementContext.Plan.Settings.Text("who");
        // In front of the wall at whose foot somebody may land.
        return new GameObject("Bystander", new BoardObjectRenderer { Layer = BoardLayer.Pieces }, new Bystander { Greeting = who == "guard" ? "salute" : "squeak" })
        {
            new GameObject("Body", new Puppet($"castle/{who}"), new Animator(), new Blinking()) { Position = placementContext.Plan.Offset },
        };
    }

    /// <summary>She looks in all directions of a queen.</summary>
    private static GameObject NightQueen(PlacementContext placementContext)
    {
        var behavior = new BehaviorLookout();
        var piece = CommonTemplates.Creature(placementContext, behavior);
        var gameObject = new GameObject("Night queen", piece, new BoardPieceRenderer(), behavior, new NightQueen(), new NightQueenCaptured(),
            CommonTemplates.Gone(placementContext));
        piece.Configure(placementContext.Content.Get<BoardPieceConfig>("white q"));
        return gameObject;
    }

    /// <summary>Its setting "fight" names the field that it belongs to. It stands at the back of its square, so that there is room before it.</summary>
    private static GameObject GardenGate(PlacementContext placementContext)
    {
        var gate = new GardenGate();
        placementContext.LinkBoard("fight", board => gate.Fight = (BattleRuler)board.Ruler!);
        return new GameObject("Garden gate", new BoardObjectRenderer(), gate)
        {
            new GameObject("Body", new Puppet("castle/things/garden-gate"), Content.GardenGate.States())
            {
                Position = BodyFactory.Feet + new Vector2(0, 0.42f),
            },
        };
    }

    /// <summary>
    /// Watches the last battle from the edge; its setting "battle" names the field. He is what makes this place his fortress.
    /// </summary>
    private static GameObject Villain(PlacementContext placementContext)
    {
        // Once he has lost he gives in, and is glad of another game.
        var animator = new Animator(
            new("Idle", "idle"), new("Ha", "enter") { While = "Angry" }, new("Gives in", "give-in") { While = "Sad" });
        var fortress = new Fortress { VillainAnimator = animator, VillainAfterwards = animator };
        placementContext.LinkBoard("battle", board => fortress.FinalBattle = (BattleRuler)board.Ruler!);
        return new GameObject("Fortress", fortress, new BoardObjectRenderer(), new VillainSpectator(), new Saver(placementContext.StoredName))
        {
            new GameObject("Body", new Puppet("people/villain"), animator, new Blinking()) { Position = placementContext.Plan.Offset },
        };
    }

    /// <summary>One of the king's "piece"s, who comes when the last battle is won. Its setting "after" points to the villain.</summary>
    private static GameObject Friend(PlacementContext placementContext)
    {
        var piece = new BoardPiece { Type = BoardPieceType.Interactive };
        var kind = placementContext.Plan.Settings.Text("piece", "rook");
        var teammate = new Teammate { PieceName = ChessUtils.ExtractPieceId(kind) };
        placementContext.Link("after", villain =>
        {
            teammate.Fortress = villain.Get<Fortress>();
            teammate.Fortress.KingsTeam.Add(piece);
        });
        return new GameObject("Friend", piece, new BoardObjectRenderer(), teammate)
        {
            BodyFactory.Puppet($"pieces/{kind}", null, ChessPieceAnimator.States(),
                new ChessPieceAnimator(), new BoardPieceOutfitter()),
        };
    }

    /// <summary>Its settings "before" and "after" point to the villain, if it is there only before or after his battle was won.</summary>
    private static GameObject Decoration(string picture, PlacementContext placementContext)
    {
        var gameObject = CommonTemplates.Decoration(picture, placementContext.Plan);
        placementContext.Link("before", villain => villain.Get<Fortress>().ThereBefore.Add(gameObject));
        placementContext.Link("after", villain => villain.Get<Fortress>().ThereAfterwards.Add(gameObject));
        return gameObject;
    }

    /// <summary>It loves music, and lies on the water.</summary>
    private static GameObject Swan(PlacementContext placementContext)
    {
        var swan = CommonTemplates.Decoration("castle/things/swan", placementContext.Plan);
        swan.Add(new MusicReaction());
        return swan;
    }

    /// <summary>Drifts along its "path", and scolds.</summary>
    private static GameObject FloatingVillain(PlacementContext placementContext) => new("Floating villain", new BoardObjectRenderer(),
        new FloatingVillain { Path = placementContext.Plan.Waypoints })
    {
        new GameObject("Body", new SortingGroup())
        {
            new GameObject("Floe", new Puppet("snow/things/floe"), new Animator()),
            new GameObject("Villain", new Puppet("people/villain") { Without = ["shadow"] }, new Animator(new AnimatorState("Sulk", "sulk")),
                new Blinking()) { Scale = new Vector2(0.8f), Position = new Vector2(0, 0.12f) },
        },
    };
}
