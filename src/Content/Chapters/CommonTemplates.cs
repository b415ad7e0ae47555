using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// The map objects that every landscape has, under its name, such as "meadow/sleeper", "snow/flag-day" or "scenery/castle/lamp". Also
/// creates the parts that all creatures have in common.
/// </summary>
/// <remarks>Doors, jails and prices are in <see cref="TraderTemplates"/>, open gates in <see cref="PassageTemplates"/>.</remarks>
public static class CommonTemplates
{
    /// <summary>Scale from the drawing of a character to units of the world.</summary>
    private const float PuppetSize = 0.45f / Units.PixelsPerUnit;

    /// <summary>Drawing order above the edges of boards and below the horizon fade.</summary>
    public static readonly int SceneryOrder = BoardLayer.Edges.SortingOrder + 2;

    public static void AddTo(Catalogue content)
    {
        foreach (var landscape in Landscapes.All)
        {
            var name = landscape.Name;
            Add($"{name}/sleeper", placementContext => Sleeper(placementContext));
            Add($"{name}/wanderer", Wanderer);
            Add($"{name}/tall-grass", placementContext => TallGrass(name, placementContext));
            foreach (var thing in (string[])["flag-day", "flag-night", .. landscape.Decorations])
            {
                var picture = $"{name}/things/{thing}";
                Add($"scenery/{name}/{thing}", placementContext => Scenery(picture, placementContext.Definition));
                Add($"{name}/{thing}", placementContext => Decoration(picture, placementContext.Definition));
            }
        }

        // A chapter can have its own template under the same name.
        void Add(string name, ObjectTemplate template)
        {
            if (!content.Has<ObjectTemplate>(name)) content.Add(name, template);
        }
    }

    /// <summary>
    /// Creates the piece of a creature. It belongs to the opponent, can't be captured, and reacts only to pieces on its own board, or in
    /// the area that it senses.
    /// </summary>
    public static BoardPiece Creature(PlacementContext placementContext, params BoardPieceBehavior[] behaviors) => new()
    {
        Type = BoardPieceType.Chess,
        Team = ChessPieces.WhiteTeam,
        Behaviors = new() { SubBehaviors = [.. behaviors] },
        Sensor = new AreaSensor(placementContext.Definition.SensorCells.Count > 0
            ? placementContext.Definition.SensorCells
            : placementContext.Board.Navigation),
    };

    /// <summary>Creates a whole creature, which takes its turns and whose position is saved.</summary>
    /// <param name="placementContext">Its placement on the map.</param>
    /// <param name="behavior">What it does in its turns.</param>
    /// <param name="body">The visible part, such as a <see cref="BodyFactory.Puppet"/>.</param>
    /// <param name="more">Further components, such as <see cref="KnockbackTrap"/>.</param>
    public static GameObject MakeCreature(PlacementContext placementContext, BoardPieceBehavior behavior, GameObject body, params Component[] more)
    {
        // Saves contain this name: "Penguin" for "snow/penguin".
        var kind = placementContext.Definition.Template.Split('/')[^1];
        return new GameObject(char.ToUpperInvariant(kind[0]) + kind[1..],
            [Creature(placementContext, behavior), new BoardObjectRenderer(), behavior, .. more, new BoardPieceEnemy(),
            new Saver(placementContext.StoredName)]) { body };
    }

    /// <summary>Creates the saver of a piece that does not return once it is captured, also not in later sessions.</summary>
    public static Saver MakeCaptureSaver(PlacementContext placementContext) => new(placementContext.StoredName) { SaveActiveSelf = true };

    /// <summary>
    /// Creates a night piece that strolls about its board, or along its <c>path</c>; the player gets a coin for capturing it. It is
    /// harmless unless it <c>hunts</c>.
    /// </summary>
    private static GameObject Wanderer(PlacementContext placementContext)
    {
        var definition = placementContext.Definition;
        var kind = definition.Settings.Text("piece", "p");
        BoardPieceBehavior stroll = definition.Waypoints.Count > 0 ? new BehaviorPath { Path = [definition.Cell, .. definition.Waypoints] }
            : new BehaviorRandomMove { Home = placementContext.Board.Navigation.ToHashSet() };
        BoardPieceBehavior[] habits = definition.Settings.Flag("hunts") ? [new BehaviorAggressive(), stroll] : [stroll];
        var piece = Creature(placementContext, habits);
        // Let a pawn move like a king. With its own moves, it would soon be stuck at the edge.
        (piece.Eatable, piece.MoveProviders) = (true, kind == "p" ? [ChessRules.King] : ChessPieces.White.Single(one => one.PieceName == kind).AttackProviders);
        return new GameObject("Wanderer", [piece, new BoardObjectRenderer(), .. habits, new BoardPieceEnemy(),
            new BoardPieceItemSpawner { SpawnItem = placementContext.Content.Get<Item>("coin") }, MakeCaptureSaver(placementContext)])
        {
            BodyFactory.Puppet($"pieces/{ChessPieces.Kinds[kind]}", "night", ChessPieceAnimator.States(), new ChessPieceAnimator { IdleClip = "special" }),
        };
    }

    /// <summary>Creates a night pawn that sleeps and blocks the path.</summary>
    /// <param name="placementContext">Its placement on the map.</param>
    /// <param name="waking">Animates how it wakes when it is captured. Without it, the pawn slips away like all captured pieces.</param>
    public static GameObject Sleeper(PlacementContext placementContext, BoardPieceAnimator? waking = null)
    {
        var body = BodyFactory.Puppet("pieces/pawn", "night", new Animator(new("Asleep", "idle"), new("Idle", "idle"), new("Caught", "caught")));
        AddSleepEffect(body, new Vector2(0, 112) * PuppetSize);
        var sleeper = new GameObject("Sleeper", new BoardPiece { Type = BoardPieceType.Chess, Team = ChessPieces.WhiteTeam, Eatable = true },
            new BoardObjectRenderer(), MakeCaptureSaver(placementContext))
        {
            body,
        };
        if (waking is null) body.Add(new ChessPieceAnimator());
        else sleeper.Add(waking);
        return sleeper;
    }

    /// <summary>Closes the eyes of a body, and adds a bubble that grows and shrinks at its nose.</summary>
    public static void AddSleepEffect(GameObject body, Vector2 nose)
    {
        foreach (var puppet in body.AllBelow<Puppet>(includeInactive: true)) puppet.Show("lids");
        body.Find<Blinking>()?.Remove();
        // Sort the bubble with the head, so that it is drawn in front of the face.
        var head = body.Child("Body")!;
        head.Add(new SortingGroup());
        head.Add(new GameObject("Bubble", new Puppet("beach/bubble"), new Animator()) { Position = nose });
    }

    /// <summary>Creates an object exactly where it is on the map, not in the middle of a cell. The setting <c>size</c> scales it.</summary>
    public static GameObject Decoration(string picture, ObjectDefinition definition) => new(picture, new BoardObjectRenderer())
    {
        new GameObject("Body", new Puppet(picture), new Animator(), new OffsetCycleOnStart())
        {
            Position = definition.Offset,
            Scale = new Vector2(definition.Settings.Float("size", 1)),
        },
    };

    /// <summary>
    /// Creates the gate at the end of a chapter, which a <see cref="ChapterExitGate"/> opens. With the setting <c>review</c>, it asks
    /// adults for an app review.
    /// </summary>
    /// <param name="landscape">The landscape of the gate.</param>
    /// <param name="placementContext">Its placement on the map.</param>
    /// <param name="gate">Decides when the gate opens.</param>
    /// <param name="behind">Visible through the gate.</param>
    public static GameObject Gate(string landscape, PlacementContext placementContext, ChapterExitGate gate, GameObject? behind = null)
    {
        var body = new GameObject("Body", new SortingGroup(), StoryGate.States())
        {
            new GameObject("Behind", new Puppet($"{landscape}/things/gate") { Only = ["shadow", "frame", "view"] }),
        };
        if (behind is not null) body.Add(behind);
        body.Add(new GameObject("Before", new Puppet($"{landscape}/things/gate") { Without = ["shadow", "frame", "view", "view-back"] }));
        body.Position = BodyFactory.Feet;
        var transitioner = placementContext.Definition.Settings.Flag("review") ? new BoardWorldTransitionerTriggeringRateApp() : new BoardWorldTransitioner();
        return new GameObject("Gate", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new StoryGate { StartsClosed = true }, transitioner, gate, new Saver(placementContext.StoredName)) { body };
    }

    /// <summary>Creates an object on land without cells, behind everything that stands on boards.</summary>
    private static GameObject Scenery(string picture, ObjectDefinition definition) => new(picture, new SceneryEdgeFade())
    {
        new GameObject("Picture", new Sprite(picture) { Order = SceneryOrder })
        {
            Position = definition.Offset,
            Scale = new Vector2(definition.Settings.Float("size", 1)),
        },
    };

    /// <summary>Creates tall grass that rustles. If several stand two cells apart, every other one is mirrored.</summary>
    private static GameObject TallGrass(string landscape, PlacementContext placementContext)
    {
        var body = BodyFactory.Body(new Puppet($"{landscape}/things/tall-grass"), new Animator());
        if ((placementContext.Definition.Cell.X + placementContext.Definition.Cell.Y) / 2 % 2 != 0) body.Scale = new Vector2(-1, 1);
        return new GameObject("Grass", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new RustlingGrass()) { body };
    }
}
