using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// What the boards of every chapter can have, under the name of its landscape: "meadow/sleeper", "snow/flag-day", "scenery/castle/lamp". Doors,
/// jails and prices are in <see cref="TraderTemplates"/>, gates that stand open in <see cref="PassageTemplates"/>. Also what all creatures have in common.
/// </summary>
public static class CommonTemplates
{
    /// <summary>From the drawing of a character to units of the world.</summary>
    private const float PuppetSize = 0.45f / Units.PixelsPerUnit;

    /// <summary>Above the edges of boards, and below the mist before the horizon.</summary>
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
                Add($"scenery/{name}/{thing}", placementContext => Scenery(picture, placementContext.Plan));
                Add($"{name}/{thing}", placementContext => Decoration(picture, placementContext.Plan));
            }
        }

        // A chapter can have one of its own under the same name.
        void Add(string name, ObjectTemplate template)
        {
            if (!content.Has<ObjectTemplate>(name)) content.Add(name, template);
        }
    }

    /// <summary>
    /// The piece of a creature. It belongs to the other side, can't be taken, and only minds who is on its own board, or on what it senses.
    /// </summary>
    public static BoardPiece Creature(PlacementContext placementContext, params BoardPieceBehavior[] behaviors) => new()
    {
        Type = BoardPieceType.Chess,
        Team = ChessPieces.WhiteTeam,
        Behaviors = new() { SubBehaviors = [.. behaviors] },
        Sensor = new AreaSensor(placementContext.Plan.SensorCells.Count > 0 ? placementContext.Plan.SensorCells : placementContext.Board.Navigation),
    };

    /// <summary>A whole creature: it takes its turns, and the child finds it where it last stood.</summary>
    /// <param name="placementContext">Where the map has it.</param>
    /// <param name="behavior">What it does in its turns.</param>
    /// <param name="body">What one sees of it, such as a <see cref="BodyFactory.Puppet"/>.</param>
    /// <param name="more">What else it can do, such as <see cref="KnockbackTrap"/>.</param>
    public static GameObject MakeCreature(PlacementContext placementContext, BoardPieceBehavior behavior, GameObject body, params Component[] more)
    {
        // Saves know it by this name: "Penguin" for "snow/penguin".
        var kind = placementContext.Plan.Template.Split('/')[^1];
        return new GameObject(char.ToUpperInvariant(kind[0]) + kind[1..], [Creature(placementContext, behavior), new BoardObjectRenderer(), behavior, .. more, new BoardPieceEnemy(),
            new Saver(placementContext.StoredName)]) { body };
    }

    /// <summary>A piece that was taken stays away, also the next time that the child plays.</summary>
    public static Saver Gone(PlacementContext placementContext) => new(placementContext.StoredName) { SaveActiveSelf = true };

    /// <summary>
    /// A night piece that strolls about its board, or along its "path", and does no harm, unless it "hunts". A child who takes it gets a coin.
    /// </summary>
    private static GameObject Wanderer(PlacementContext placementContext)
    {
        var definition = placementContext.Plan;
        var kind = definition.Settings.Text("piece", "p");
        BoardPieceBehavior stroll = definition.Waypoints.Count > 0 ? new BehaviorPath { Path = [definition.Cell, .. definition.Waypoints] }
            : new BehaviorRandomMove { Home = placementContext.Board.Navigation.ToHashSet() };
        BoardPieceBehavior[] habits = definition.Settings.Flag("hunts") ? [new BehaviorAggressive(), stroll] : [stroll];
        var piece = Creature(placementContext, habits);
        // A pawn that could only go on would soon stand at the edge.
        (piece.Eatable, piece.MoveProviders) = (true, kind == "p" ? [ChessRules.King] : ChessPieces.White.Single(one => one.PieceName == kind).AttackProviders);
        return new GameObject("Wanderer", [piece, new BoardObjectRenderer(), .. habits, new BoardPieceEnemy(),
            new BoardPieceItemSpawner { SpawnItem = placementContext.Content.Get<Item>("coin") }, Gone(placementContext)])
        {
            BodyFactory.Puppet($"pieces/{ChessPieces.Kinds[kind]}", "night", ChessPieceAnimator.States(), new ChessPieceAnimator { IdleClip = "special" }),
        };
    }

    /// <summary>A night pawn that snores in the way.</summary>
    /// <param name="placementContext">Where it lies.</param>
    /// <param name="waking">What becomes of it when the child wakes it; without one it slips away as all do who are taken.</param>
    public static GameObject Sleeper(PlacementContext placementContext, BoardPieceAnimator? waking = null)
    {
        var body = BodyFactory.Puppet("pieces/pawn", "night", new Animator(new("Idle", "idle"), new("Caught", "caught")));
        Sleep(body, new Vector2(0, 112) * PuppetSize);
        var sleeper = new GameObject("Sleeper", new BoardPiece { Type = BoardPieceType.Chess, Team = ChessPieces.WhiteTeam, Eatable = true },
            new BoardObjectRenderer(), Gone(placementContext))
        {
            body,
        };
        if (waking is null) body.Add(new ChessPieceAnimator());
        else sleeper.Add(waking);
        return sleeper;
    }

    /// <summary>Shuts the eyes of a body, and lets a bubble come and go on its nose.</summary>
    public static void Sleep(GameObject body, Vector2 nose)
    {
        foreach (var puppet in body.AllBelow<Puppet>(includeInactive: true)) puppet.Show("lids");
        body.Find<Blinking>()?.Remove();
        // It hangs before the face.
        var head = body.Child("Body")!;
        head.Add(new SortingGroup());
        head.Add(new GameObject("Bubble", new Puppet("beach/bubble"), new Animator()) { Position = nose });
    }

    /// <summary>Stands exactly where the designer put it. Its setting "size" makes it smaller or larger.</summary>
    public static GameObject Decoration(string picture, ObjectDefinition definition) => new(picture, new BoardObjectRenderer())
    {
        new GameObject("Body", new Puppet(picture), new Animator(), new OffsetCycleOnStart())
        {
            Position = definition.Offset,
            Scale = new Vector2(definition.Settings.Float("size", 1)),
        },
    };

    /// <summary>
    /// The gate at the end of a chapter, of which a <see cref="ChapterExitGate"/> decides when it opens. With the setting "review" it asks grown-ups
    /// how they like the game.
    /// </summary>
    /// <param name="landscape">Whose gate it is.</param>
    /// <param name="placementContext">Where it stands.</param>
    /// <param name="gate">When it opens.</param>
    /// <param name="behind">Who is seen in it.</param>
    public static GameObject Gate(string landscape, PlacementContext placementContext, ChapterExitGate gate, GameObject? behind = null)
    {
        var body = new GameObject("Body", new SortingGroup(), StoryGate.States())
        {
            new GameObject("Behind", new Puppet($"{landscape}/things/gate") { Only = ["shadow", "frame", "view"] }),
        };
        if (behind is not null) body.Add(behind);
        body.Add(new GameObject("Before", new Puppet($"{landscape}/things/gate") { Without = ["shadow", "frame", "view", "view-back"] }));
        body.Position = BodyFactory.Feet;
        var way = placementContext.Plan.Settings.Flag("review") ? new BoardWorldTransitionerTriggeringRateApp() : new BoardWorldTransitioner();
        return new GameObject("Gate", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new StoryGate { IsShutAtFirst = true }, way, gate, new Saver(placementContext.StoredName)) { body };
    }

    /// <summary>Stands on land on which no piece can go, behind all that stands on boards.</summary>
    private static GameObject Scenery(string picture, ObjectDefinition definition) => new(picture, new SceneryEdgeFade())
    {
        new GameObject("Picture", new Sprite(picture) { Order = SceneryOrder })
        {
            Position = definition.Offset,
            Scale = new Vector2(definition.Settings.Float("size", 1)),
        },
    };

    /// <summary>Tall grass that rustles. Of several, two squares apart, every other one is mirrored.</summary>
    private static GameObject TallGrass(string landscape, PlacementContext placementContext)
    {
        var body = BodyFactory.Body(new Puppet($"{landscape}/things/tall-grass"), new Animator());
        if ((placementContext.Plan.Cell.X + placementContext.Plan.Cell.Y) / 2 % 2 != 0) body.Scale = new Vector2(-1, 1);
        return new GameObject("Grass", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new RustlingGrass()) { body };
    }
}
