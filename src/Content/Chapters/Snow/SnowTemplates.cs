using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The creatures and objects in the snow, under the names that its map uses.</summary>
public static class SnowTemplates
{
    /// <summary>Height of the move marker on a creature that is taller than a cell is deep.</summary>
    private const float AtFeet = -0.22f;

    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>("snow/sledge", Sledge);
        content.Add<ObjectTemplate>("snow/sledge-run", _ => new GameObject("Run", new BoardObjectRenderer { Layer = BoardLayer.GroundOver })
        {
            BodyFactory.Body(new Sprite("snow/things/sledge-run")),
        });
        content.Add<ObjectTemplate>("snow/icicles", _ => BeachTemplates.Ringing("snow/things/bell", BodyFactory.Feet));
        content.Add<ObjectTemplate>("snow/penguin", Penguin);
        content.Add<ObjectTemplate>("snow/seal", placementContext => BeachTemplates.Jellyfish("snow/seal", placementContext));
        content.Add<ObjectTemplate>("snow/snowman", placementContext =>
        {
            var snowman = BeachTemplates.Urchin("snow/snowman", placementContext);
            snowman.Get<BoardObjectRenderer>().MarkerHeight = AtFeet;
            return snowman;
        });
        content.Add<ObjectTemplate>("snow/night-bishop", NightBishop);
        content.Add<ObjectTemplate>("snow/warm-wish", PrisonerDream);
        content.Add<ObjectTemplate>("snow/adrift", Adrift);
        content.Add<ObjectTemplate>("snow/last-gate", placementContext => CommonTemplates.Gate("snow", placementContext, new UnlockedGate()));
        foreach (var thing in (string[])["ice", "igloo"])
            content.Add<ObjectTemplate>($"snow/{thing}", _ => BoardTemplates.MakeObstacle($"snow/things/{thing}"));
    }

    /// <summary>Creates a sledge. Its path is the track, from its own cell to the other end.</summary>
    private static GameObject Sledge(PlacementContext placementContext) => new("Sledge",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardObjectRenderer(),
        new Sledge { Track = (placementContext.Definition.Cell, placementContext.Definition.Waypoints[0]) }, new Saver(placementContext.StoredName))
    {
        // Place the sledge a little higher, so that it is drawn behind the piece that sits on it.
        new GameObject("Body", new Puppet("snow/things/sled"), new Animator()) { Position = BodyFactory.Feet + new Vector2(0, 0.04f) },
    };

    private static GameObject Penguin(PlacementContext placementContext)
    {
        var behavior = new WaltzingPenguin { Path = placementContext.Definition.Waypoints };
        return CommonTemplates.MakeCreature(placementContext, behavior, BodyFactory.Puppet("snow/penguin", null, new Animator(
            new("Idle", "idle"), new("Move", "walk") { Then = "Idle" }, new("Slide", "slide") { Then = "Idle" }),
            new ChessPieceAnimator()), new KnockbackTrap());
    }

    /// <summary>Creates a night bishop, who looks along his diagonals. The player gets his lantern for capturing him.</summary>
    private static GameObject NightBishop(PlacementContext placementContext)
    {
        var behavior = new BehaviorLookout();
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [ChessRules.Bishop]);
        var body = BodyFactory.Puppet("pieces/bishop", "night", new Animator(
            new("Idle", "idle"), new("Horn", "threaten") { Then = "Idle" }, new("Caught", "caught")));
        // The lantern hangs on his crook.
        body.Add(new GameObject("Lantern", new Sprite("items/lantern")) { Position = new Vector2(0.5f, 0.3f), Scale = new Vector2(0.5f) });
        return new GameObject("Night bishop", piece, new BoardObjectRenderer(), behavior, new Lighthouse { Alarm = "check" },
            new LightBeams { Landscape = "snow" },
            new BoardPieceItemSpawner { SpawnItem = placementContext.Content.Get<Item>("lantern") },
            CommonTemplates.MakeCaptureSaver(placementContext)) { body };
    }

    /// <summary>Creates the dream of a prisoner. The setting <c>on</c> points to the jail.</summary>
    private static GameObject PrisonerDream(PlacementContext placementContext)
    {
        var wish = new PrisonerWish { Near = placementContext.Board.Navigation };
        placementContext.Link("on", jail => wish.AttachTo(jail.Get<BoardJail>()));
        return new GameObject("Wish", wish);
    }

    /// <summary>Creates the villain on a floe, which drifts to the end of its path.</summary>
    private static GameObject Adrift(PlacementContext placementContext) => new("Villain", new BoardObjectRenderer(),
        new VillainOnFloe { End = placementContext.Definition.Waypoints[0], Sensed = [.. placementContext.Definition.SensorCells] },
        new Saver(placementContext.StoredName))
    {
        new GameObject("Body", new SortingGroup())
        {
            new GameObject("Floe", new Sprite("snow/things/ice-sheet")) { Position = BodyFactory.Feet },
            new GameObject("Villain", new Puppet("people/villain") { Without = ["shadow"] }, new Animator(
                new("Idle", "idle"), new("Stamp", "stamp"), new("Enter", "enter") { Then = "Sulk" }, new("Sulk", "sulk")), new Blinking())
            {
                Position = BodyFactory.Feet + new Vector2(0, 0.04f),
            },
        },
    };
}
