using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The creatures and objects around the castle, under the names that its map uses.</summary>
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
        content.Add<ObjectTemplate>("castle/barrel", _ => BoardTemplates.MakeObstacle("castle/things/barrel"));
        content.Add<ObjectTemplate>("castle/villain", Villain);
        content.Add<ObjectTemplate>("castle/friend", Friend);
        foreach (var thing in (string[])["flag-day", "flag-night"])
            content.Add<ObjectTemplate>($"castle/{thing}", placementContext => Decoration($"castle/things/{thing}", placementContext));
        content.Add<ObjectTemplate>("castle/floating-villain", FloatingVillain);
        content.Add<ObjectTemplate>("castle/swan", Swan);
    }

    /// <summary>
    /// Creates a bell, which hangs behind the piece below it. The setting <c>note</c> is its note in the scale, from 1 to 8.
    /// </summary>
    private static GameObject Bell(PlacementContext placementContext) => new("Bell",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
        new BoardObjectRenderer { ShowsMarkerOnTop = true, MarkerHeight = -0.15f },
        new Bell { Note = placementContext.Definition.Settings.Int("note", 1) }, new Saver(placementContext.StoredName))
    {
        new GameObject("Body", new Puppet("castle/things/bell"), new Animator()) { Position = BodyFactory.Feet + new Vector2(0, 0.2f) },
    };

    /// <summary>Creates a part of the drawbridge. The setting <c>bells</c> tells after how many bells it comes down.</summary>
    private static GameObject Drawbridge(PlacementContext placementContext) => new("Drawbridge",
        new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer { Layer = BoardLayer.GroundOver },
        new Drawbridge { Bells = placementContext.Definition.Settings.Int("bells", 1) })
    {
        new GameObject("Body", new Puppet("castle/things/bridge-column"), new Animator(new("Closed", "close"), new("Open", "open")))
        {
            Position = BodyFactory.Feet,
        },
    };

    /// <summary>
    /// Creates spikes that come out or go in each time the player's piece moves on their board. With <c>out = true</c> they start outside.
    /// </summary>
    private static GameObject ContrarySpikes(PlacementContext placementContext)
    {
        var isOut = placementContext.Definition.Settings.Flag("out");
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

    /// <summary>Creates a guard. The setting <c>path</c> leads to the other end of his patrol.</summary>
    private static GameObject Guard(PlacementContext placementContext)
    {
        var behavior = new Guard { Patrol = (placementContext.Definition.Cell, placementContext.Definition.Waypoints[0]) };
        var piece = CommonTemplates.Creature(placementContext, behavior);
        piece.Eatable = true;
        return new GameObject("Guard", piece, new BoardObjectRenderer(), StepsAside(placementContext), behavior, new LightBeams { Landscape = "castle" },
            new BoardPieceEnemy(), CommonTemplates.MakeCaptureSaver(placementContext))
        {
            BodyFactory.Puppet("castle/guard", null, new Animator(
                new("Idle", "idle"), new("Move", "walk") { Then = "Idle" },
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
                new("Idle", "idle"), new("Move", "walk") { Then = "Idle" }, new("Boo", "boo") { Then = "Idle" }),
                new ChessPieceAnimator()),
        };
    }

    /// <summary>Creates a mouse that runs along its <c>path</c>, cell by cell, and carries the <c>item</c>.</summary>
    private static GameObject Mouse(PlacementContext placementContext)
    {
        var behavior = new Mouse { Path = placementContext.Definition.Waypoints };
        var item = placementContext.Content.Get<Item>(placementContext.Definition.Settings.Text("item", "key"));
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.King]);
        var body = BodyFactory.Puppet("castle/mouse", null, new Animator(
            new("Idle", "idle"), new("Move", "walk") { Then = "Idle" }, new("Caught", "caught")), new ChessPieceAnimator());
        body.Child("Body")!.Add(new GameObject("Item", new Sprite($"items/{item.Name}") { Origin = item.Foot })
        {
            Position = new Vector2(0.3f, 0.2f),
            Scale = new Vector2(0.5f),
        });
        return new GameObject("Mouse", piece, new BoardObjectRenderer(), StepsAside(placementContext), behavior,
            new BoardPieceItemSpawner { SpawnItem = item }, new BoardPieceEnemy(), CommonTemplates.MakeCaptureSaver(placementContext)) { body };
    }

    /// <summary>
    /// Creates the animator of a piece that leaps off the board when it is captured. The setting <c>aside</c> points to the bystander that
    /// replaces it.
    /// </summary>
    private static StepAsideAnimator StepsAside(PlacementContext placementContext)
    {
        var aside = new StepAsideAnimator();
        placementContext.Link("aside", place =>
        {
            aside.Place = place.Get<Bystander>();
            aside.Place.CapturedPiece = aside.GameObject;
        });
        return aside;
    }

    /// <summary>
    /// Creates a captured piece at the place where it stands from then on. The setting <c>who</c> names it, such as <c>guard</c>.
    /// </summary>
    private static GameObject Bystander(PlacementContext placementContext)
    {
        var who = placementContext.Definition.Settings.Text("who");
        // Draw it in front of the wall, because the place can be at the foot of the wall.
        return new GameObject("Bystander", new BoardObjectRenderer { Layer = BoardLayer.Pieces },
            new Bystander { Greeting = who == "guard" ? "salute" : "squeak" })
        {
            new GameObject("Body", new Puppet($"castle/{who}"), new Animator(), new Blinking()) { Position = placementContext.Definition.Offset },
        };
    }

    /// <summary>Creates the night queen, who looks in all directions in which a queen can move.</summary>
    private static GameObject NightQueen(PlacementContext placementContext)
    {
        var behavior = new BehaviorLookout();
        var piece = CommonTemplates.Creature(placementContext, behavior);
        var gameObject = new GameObject("Night queen", piece, new BoardObjectRenderer(), behavior, new NightQueen(), new NightQueenCaptured(),
            CommonTemplates.MakeCaptureSaver(placementContext));
        piece.Configure(placementContext.Content.Get<BoardPieceConfig>("white q"));
        return gameObject;
    }

    /// <summary>
    /// Creates the garden gate, at the back of its cell so that there is room in front. The setting <c>fight</c> names its battle board.
    /// </summary>
    private static GameObject GardenGate(PlacementContext placementContext)
    {
        var gate = new GardenGate();
        placementContext.LinkBoard("fight", board => gate.Battle = (BattleRuler)board.Ruler!);
        return new GameObject("Garden gate", new BoardObjectRenderer(), gate)
        {
            new GameObject("Body", new Puppet("castle/things/garden-gate"), Content.GardenGate.States())
            {
                Position = BodyFactory.Feet + new Vector2(0, 0.42f),
            },
        };
    }

    /// <summary>
    /// Creates the villain, who watches the last battle from the edge, and the <see cref="Fortress"/> on the same object. The setting
    /// <c>battle</c> names the battle board.
    /// </summary>
    private static GameObject Villain(PlacementContext placementContext)
    {
        // Until he has lost, he is competitive, but waits quietly. Then he gives in and is happy to play again.
        var animator = new Animator(
            new("Idle", "idle"),
            new("Ha", "enter") { While = "Angry" },
            new("Gives in", "give-in") { While = "Sad" });
        var fortress = new Fortress { VillainAnimator = animator, VillainAfterWin = animator };
        placementContext.LinkBoard("battle", board => fortress.FinalBattle = (BattleRuler)board.Ruler!);
        return new GameObject("Fortress", fortress, new BoardObjectRenderer(), new VillainSpectator(), new Saver(placementContext.StoredName))
        {
            new GameObject("Body", new Puppet("people/villain"), animator, new Blinking()) { Position = placementContext.Definition.Offset },
        };
    }

    /// <summary>
    /// Creates one of the king's pieces, which appears when the last battle is won. The setting <c>after</c> points to the villain.
    /// </summary>
    private static GameObject Friend(PlacementContext placementContext)
    {
        var piece = new BoardPiece { Type = BoardPieceType.Interactive };
        var kind = placementContext.Definition.Settings.Text("piece", "rook");
        var teammate = new Teammate { PieceName = ChessUtils.ExtractPieceId(kind) };
        placementContext.Link("after", villain =>
        {
            teammate.Fortress = villain.Get<Fortress>();
            teammate.Fortress.KingsTeam.Add(piece);
        });
        return new GameObject("Friend", piece, new BoardObjectRenderer(), teammate)
        {
            BodyFactory.Puppet($"pieces/{kind}", null, new Animator(new AnimatorState("Idle", "happy")), new ChessPieceAnimator(),
                new BoardPieceOutfitter()),
        };
    }

    /// <summary>
    /// Creates an object. The settings <c>before</c> and <c>after</c> point to the villain, if it is there only before or after his defeat.
    /// </summary>
    private static GameObject Decoration(string picture, PlacementContext placementContext)
    {
        var gameObject = CommonTemplates.Decoration(picture, placementContext.Definition);
        placementContext.Link("before", villain => villain.Get<Fortress>().VisibleBeforeWin.Add(gameObject));
        placementContext.Link("after", villain => villain.Get<Fortress>().VisibleAfterWin.Add(gameObject));
        return gameObject;
    }

    /// <summary>Creates a swan on the water that reacts to music.</summary>
    private static GameObject Swan(PlacementContext placementContext)
    {
        var swan = CommonTemplates.Decoration("castle/things/swan", placementContext.Definition);
        swan.Add(new MusicReaction());
        return swan;
    }

    /// <summary>Creates the villain on a floe, who drifts along his <c>path</c> and scolds.</summary>
    private static GameObject FloatingVillain(PlacementContext placementContext) => new("Floating villain", new BoardObjectRenderer(),
        new FloatingVillain { Path = placementContext.Definition.Waypoints })
    {
        new GameObject("Body", new SortingGroup())
        {
            new GameObject("Floe", new Puppet("snow/things/floe"), new Animator()),
            new GameObject("Villain", new Puppet("people/villain") { Without = ["shadow"] }, new Animator(new AnimatorState("Sulk", "sulk")),
                new Blinking()) { Scale = new Vector2(0.8f), Position = new Vector2(0, 0.12f) },
        },
    };
}
