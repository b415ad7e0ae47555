using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// What the boards of every chapter can have, under the name of its landscape: "meadow/sleeper", "snow/flag-day", "scenery/castle/lamp". Doors,
/// jails and prices are in <see cref="Traders"/>, gates that stand open in <see cref="BoardWays"/>. Also what all creatures have in common.
/// </summary>
public static class EveryLandscape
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
            Add($"{name}/sleeper", placement => Sleeper(placement));
            Add($"{name}/wanderer", Wanderer);
            Add($"{name}/tall-grass", placement => TallGrass(name, placement));
            foreach (var thing in (string[])["flag-day", "flag-night", .. landscape.Decorations])
            {
                var picture = $"{name}/things/{thing}";
                Add($"scenery/{name}/{thing}", placement => Scenery(picture, placement.Plan));
                Add($"{name}/{thing}", placement => Decoration(picture, placement.Plan));
            }
        }

        // A chapter can have one of its own under the same name.
        void Add(string name, ThingTemplate template)
        {
            if (!content.Has<ThingTemplate>(name)) content.Add(name, template);
        }
    }

    /// <summary>
    /// The piece of a creature. It belongs to the other side, can't be taken, and only minds who is on its own board, or on what it senses.
    /// </summary>
    public static BoardPiece Creature(Placement placement, params BoardPieceBehavior[] behaviors) => new()
    {
        Type = BoardPieceType.Chess,
        Team = ChessPieces.WhiteTeam,
        Behaviors = new() { SubBehaviors = [.. behaviors] },
        Sensor = new AreaSensor(placement.Plan.Sensed.Count > 0 ? placement.Plan.Sensed : placement.Board.Navigation),
    };

    /// <summary>A whole creature: it takes its turns, and the child finds it where it last stood.</summary>
    /// <param name="placement">Where the map has it.</param>
    /// <param name="behavior">What it does in its turns.</param>
    /// <param name="body">What one sees of it, such as a <see cref="Standing.Puppet"/>.</param>
    /// <param name="more">What else it can do, such as <see cref="SpringBack"/>.</param>
    public static Thing MakeCreature(Placement placement, BoardPieceBehavior behavior, Thing body, params Component[] more)
    {
        // Saves know it by this name: "Penguin" for "snow/penguin".
        var kind = placement.Plan.Template.Split('/')[^1];
        return new Thing(char.ToUpperInvariant(kind[0]) + kind[1..], [Creature(placement, behavior), new BoardObjectRenderer(), behavior, .. more, new BoardPieceEnemy(),
            new Saver(placement.StoredName)]) { body };
    }

    /// <summary>A piece that was taken stays away, also the next time that the child plays.</summary>
    public static Saver Gone(Placement placement) => new(placement.StoredName) { SaveActiveSelf = true };

    /// <summary>
    /// A night piece that strolls about its board, or along its "path", and does no harm, unless it "hunts". A child who takes it gets a coin.
    /// </summary>
    private static Thing Wanderer(Placement placement)
    {
        var plan = placement.Plan;
        var kind = plan.Settings.Text("piece", "p");
        BoardPieceBehavior stroll = plan.Waypoints.Count > 0 ? new BehaviorPath { Path = [plan.Cell, .. plan.Waypoints] }
            : new BehaviorRandomMove { Home = placement.Board.Navigation.ToHashSet() };
        BoardPieceBehavior[] habits = plan.Settings.Flag("hunts") ? [new BehaviorAggressive(), stroll] : [stroll];
        var piece = Creature(placement, habits);
        // A pawn that could only go on would soon stand at the edge.
        (piece.Eatable, piece.MoveProviders) = (true, kind == "p" ? [ChessRules.King] : ChessPieces.White.Single(one => one.PieceName == kind).AttackProviders);
        return new Thing("Wanderer", [piece, new BoardObjectRenderer(), .. habits, new BoardPieceEnemy(),
            new BoardPieceItemSpawner { SpawnItem = placement.Content.Get<Item>("coin") }, Gone(placement)])
        {
            Standing.Puppet($"pieces/{ChessPieces.Kinds[kind]}", "night", ChessPieceAnimator.States(), new ChessPieceAnimator { Habit = "special" }),
        };
    }

    /// <summary>A night pawn that snores in the way.</summary>
    /// <param name="placement">Where it lies.</param>
    /// <param name="waking">What becomes of it when the child wakes it; without one it slips away as all do who are taken.</param>
    public static Thing Sleeper(Placement placement, BoardPieceAnimator? waking = null)
    {
        var body = Standing.Puppet("pieces/pawn", "night", new Animator(new("Idle", "idle"), new("Caught", "caught")));
        Sleep(body, new Vector2(0, 112) * PuppetSize);
        var sleeper = new Thing("Sleeper", new BoardPiece { Type = BoardPieceType.Chess, Team = ChessPieces.WhiteTeam, Eatable = true },
            new BoardObjectRenderer(), Gone(placement))
        {
            body,
        };
        if (waking is null) body.Add(new ChessPieceAnimator());
        else sleeper.Add(waking);
        return sleeper;
    }

    /// <summary>Shuts the eyes of a body, and lets a bubble come and go on its nose.</summary>
    public static void Sleep(Thing body, Vector2 nose)
    {
        foreach (var puppet in body.AllBelow<Puppet>(asleepToo: true)) puppet.Show("lids");
        body.Find<Blinking>()?.Remove();
        // It hangs before the face.
        var head = body.Child("Body")!;
        head.Add(new SortingGroup());
        head.Add(new Thing("Bubble", new Puppet("beach/bubble"), new Animator()) { Position = nose });
    }

    /// <summary>Stands exactly where the designer put it. Its setting "size" makes it smaller or larger.</summary>
    public static Thing Decoration(string picture, ThingPlan plan) => new(picture, new BoardObjectRenderer())
    {
        new Thing("Body", new Puppet(picture), new Animator(), new OffsetCycleOnStart())
        {
            Position = plan.Offset,
            Scale = new Vector2(plan.Settings.Float("size", 1)),
        },
    };

    /// <summary>
    /// The gate at the end of a chapter, of which a <see cref="LastGate"/> decides when it opens. With the setting "review" it asks grown-ups
    /// how they like the game.
    /// </summary>
    /// <param name="landscape">Whose gate it is.</param>
    /// <param name="placement">Where it stands.</param>
    /// <param name="gate">When it opens.</param>
    /// <param name="behind">Who is seen in it.</param>
    public static Thing Gate(string landscape, Placement placement, LastGate gate, Thing? behind = null)
    {
        var body = new Thing("Body", new SortingGroup(), StoryGate.States())
        {
            new Thing("Behind", new Puppet($"{landscape}/things/gate") { Only = ["shadow", "frame", "view"] }),
        };
        if (behind is not null) body.Add(behind);
        body.Add(new Thing("Before", new Puppet($"{landscape}/things/gate") { Without = ["shadow", "frame", "view", "view-back"] }));
        body.Position = Standing.Feet;
        var way = placement.Plan.Settings.Flag("review") ? new BoardWorldTransitionerTriggeringRateApp() : new BoardWorldTransitioner();
        return new Thing("Gate", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new StoryGate { IsShutAtFirst = true }, way, gate, new Saver(placement.StoredName)) { body };
    }

    /// <summary>Stands on land on which no piece can go, behind all that stands on boards.</summary>
    private static Thing Scenery(string picture, ThingPlan plan) => new(picture, new FadingTip())
    {
        new Thing("Picture", new Sprite(picture) { Order = SceneryOrder })
        {
            Position = plan.Offset,
            Scale = new Vector2(plan.Settings.Float("size", 1)),
        },
    };

    /// <summary>Tall grass that rustles. Of several, two squares apart, every other one is mirrored.</summary>
    private static Thing TallGrass(string landscape, Placement placement)
    {
        var body = Standing.Body(new Puppet($"{landscape}/things/tall-grass"), new Animator());
        if ((placement.Plan.Cell.X + placement.Plan.Cell.Y) / 2 % 2 != 0) body.Scale = new Vector2(-1, 1);
        return new Thing("Grass", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new RustlingGrass()) { body };
    }
}
