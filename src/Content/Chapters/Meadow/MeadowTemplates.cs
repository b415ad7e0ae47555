using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The creatures and plants of the meadow, under the names that its map uses.</summary>
public static class MeadowTemplates
{
    /// <summary>Drawing order flat on the ground, above the cells and what is painted on them.</summary>
    private static readonly int FlatOrder = BoardLayer.GroundOver.SortingOrder + 2;

    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>("meadow/clover", _ => Clover());
        content.Add<ObjectTemplate>("meadow/breakfast", Breakfast);
        content.Add<ObjectTemplate>("meadow/lily", Lily);
        content.Add<ObjectTemplate>("meadow/cold-water", _ =>
            new GameObject("Cold water", new BoardPiece { Type = BoardPieceType.Interactive }, new ColdWater()));
        content.Add<ObjectTemplate>("meadow/bee", _ => Bee());
        content.Add<ObjectTemplate>("meadow/mole", Mole);
        content.Add<ObjectTemplate>("meadow/marching-pawn", MarchingPawn);
        content.Add<ObjectTemplate>("meadow/snail", Snail);
        content.Add<ObjectTemplate>("meadow/hiding-grass", _ => HidingGrass());
        content.Add<ObjectTemplate>("meadow/watcher", Watcher);
        content.Add<ObjectTemplate>("meadow/guard", Guard);
        content.Add<ObjectTemplate>("meadow/audience", Audience);
        content.Add<ObjectTemplate>("meadow/rabbit", placementContext => Rabbit(placementContext.Definition.Offset));
        content.Add<ObjectTemplate>("meadow/gate", Gate);
    }

    private static GameObject Clover() => new("Clover", new Clover())
    {
        new GameObject("Leaves", new Sprite("meadow/things/clover") { Order = FlatOrder }),
    };

    /// <summary>Creates a knight at breakfast. The waypoints of its path are the clovers.</summary>
    private static GameObject Breakfast(PlacementContext placementContext)
    {
        var behavior = new BreakfastGuest { Path = placementContext.Definition.Waypoints, RecruitItem = placementContext.Content.Get<Item>("knight") };
        var piece = ChessCreature(placementContext, behavior, ChessRules.Knight);
        piece.IsFriend = true;
        return new GameObject("Breakfast", piece, new BoardObjectRenderer(), behavior, new BoardPieceInteractor(), new BoardPieceEnemy(),
            CommonTemplates.MakeCaptureSaver(placementContext))
        {
            BodyFactory.Puppet("pieces/knight", null, ChessPieceAnimator.States(), new ChessPieceAnimator { IdleClip = "special" }),
        };
    }

    private static GameObject Lily(PlacementContext placementContext)
    {
        var column = placementContext.Definition.Cell.X - placementContext.Board.Navigation.Min(cell => cell.X);
        return new GameObject("Lily", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardObjectRenderer
        {
            Layer = BoardLayer.GroundOver,
        }, new Lily { Note = column })
        {
            new GameObject("Body", new Puppet("meadow/things/lily"), new Animator()) { Position = BodyFactory.Feet, Scale = new Vector2(1.6f) },
        };
    }

    private static GameObject Bee() => new("Bee", new BoardObjectRenderer(), new Bee())
    {
        new GameObject("Body", new Puppet("meadow/bee"), new Animator(new("Idle", "idle"), new("Dance", "dance") { Then = "Idle" }), new Blinking())
        {
            Scale = new Vector2(0.6f),
        },
    };

    private static GameObject Mole(PlacementContext placementContext)
    {
        var piece = CommonTemplates.Creature(placementContext);
        (piece.Type, piece.Walkable, piece.Traversable) = (BoardPieceType.Interactive, true, true);
        return new GameObject("Mole", piece, new BoardObjectRenderer(), new Mole(), new KnockbackTrap { Condition = Content.Mole.Startles })
        {
            BodyFactory.Puppet("meadow/mole", null, new Animator(
                new("Hidden", "hidden"), new("Idle", "idle"), new("Rise", "rise") { Then = "Idle" }, new("Bow", "bow") { Then = "Hidden" },
                new("Boo", "boo") { Then = "Idle" }, new("Giggle", "giggle") { Then = "Idle" })),
        };
    }

    /// <summary>
    /// Creates a pawn that marches on the spot, because something sleeps in front of it. It is a jail without bars or price: the piece that
    /// wakes the sleeper stands on the cell where other jails are paid.
    /// </summary>
    private static GameObject MarchingPawn(PlacementContext placementContext)
    {
        // Mute the steps of the clip, because they never end. The pawn makes its own quiet sound when the player is near.
        var animator = new Animator(new("March", "walk") { Then = "March" }, new("Look", "look-up") { Then = "March" }) { Volume = 0 };
        var pawn = new GameObject("Pawn", new Puppet("pieces/pawn"), animator, new Blinking())
        {
            Position = BodyFactory.Feet,
        };
        var gate = new Animator(new("Closed"), new("Open") { While = "tradeComplete" }, new("Opening", new Clip(0.1f)),
            new("Locked", new Clip(0.1f)) { Then = "Closed" });
        return new GameObject("Marching pawn", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            // Add this before the jail, so that it answers a touch first: the jail has no price to show.
            new MarchingPawn(),
            new BoardJail { Sells = [new TradeOutput(placementContext.Content.Get<Item>("pawn"))], TradeMultiplicity = 1, SellRoot = pawn },
            new Saver(placementContext.StoredName))
        {
            new GameObject("Hollow", gate),
            pawn,
        };
    }

    /// <summary>Creates a snail. Its path leads to the place where it goes on sleeping.</summary>
    private static GameObject Snail(PlacementContext placementContext)
    {
        var body = BodyFactory.Puppet("meadow/snail", null, new Animator(new AnimatorState("Asleep", "idle")));
        CommonTemplates.AddSleepEffect(body, new Vector2(-0.3f, 0.62f));
        // Raise and enlarge the snail, so that a small object in front of it does not hide it.
        (body.Position, body.Scale) = (body.Position + new Vector2(0, 0.16f), body.Scale * 1.25f);
        return new GameObject("Snail", new BoardPiece { Type = BoardPieceType.Chess, Team = ChessPieces.WhiteTeam, Eatable = true },
            new BoardObjectRenderer(), new Snail { Path = placementContext.Definition.Waypoints }, CommonTemplates.MakeCaptureSaver(placementContext)) { body };
    }

    /// <summary>
    /// Creates grass that hides a piece. Its front half is drawn over the piece, so that only the bud on a pawn's head is visible.
    /// </summary>
    private static GameObject HidingGrass()
    {
        var piece = new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true };
        return new GameObject("Tall grass", piece, new BoardObjectRenderer { ShowsMarkerOnTop = true }, new HidingGrass())
        {
            Blades(0, "shadow", "back"), Blades(0.03f, "front"),
        };

        static GameObject Blades(float before, params string[] half)
        {
            var blades = BodyFactory.Body(new Puppet("meadow/things/tall-grass") { Only = half }, new Animator());
            (blades.Position, blades.Scale) = (blades.Position - new Vector2(0, before), new Vector2(1.1f, 1.25f));
            return blades;
        }
    }

    private static GameObject Watcher(PlacementContext placementContext)
    {
        var behavior = new NightRook();
        return new GameObject("Watcher", ChessCreature(placementContext, behavior, ChessRules.Rook), new BoardObjectRenderer(), behavior,
            new LightBeams { Landscape = "meadow" }, CommonTemplates.MakeCaptureSaver(placementContext))
        {
            Night("rook"),
        };
    }

    /// <summary>Creates a night knight that catches each piece that stops within his reach, and hops back to his cell.</summary>
    private static GameObject Guard(PlacementContext placementContext)
    {
        var behavior = new BehaviorLookout();
        var piece = ChessCreature(placementContext, behavior, ChessRules.Knight);
        // With this, threat markers show where he can capture the player's piece.
        piece.AttackProviders = piece.MoveProviders;
        return new GameObject("Guard", piece, new BoardObjectRenderer(), behavior, new NightKnight(), CommonTemplates.MakeCaptureSaver(placementContext))
        {
            Night("knight"),
        };
    }

    /// <summary>Creates the audience of a battle. The setting <c>fight</c> names the battle board.</summary>
    private static GameObject Audience(PlacementContext placementContext)
    {
        var audience = new Audience();
        placementContext.LinkBoard("fight", board => audience.Battle = board.Ruler as BattleRuler);
        return new GameObject("Audience", audience)
        {
            Seat("meadow/snail", new(-1, 0.25f), "idle", "peep"), Seat("meadow/bee", new(0, 0.75f), "idle", "dance"),
            Seat("meadow/mole", new(-0.45f, -0.3f), "idle", "giggle"), Seat("meadow/mole", new(0.45f, -0.3f), "idle", "giggle"),
            Seat("meadow/snail", new(1, 0.25f), "idle", "peep"),
        };

        static GameObject Seat(string who, Vector2 place, string waits, string cheers)
        {
            var seat = new GameObject("Seat", new BoardObjectRenderer { Layer = BoardLayer.Pieces })
            {
                new GameObject("Body", new Puppet(who), new Animator(new("Idle", waits), new("Cheer", cheers) { Then = "Idle" }), new Blinking())
                {
                    Scale = new Vector2(0.72f),
                },
            };
            seat.Position = place;
            return seat;
        }
    }

    private static GameObject Rabbit(Vector2 place) => new("Rabbit", new BoardObjectRenderer())
    {
        Friend(place),
    };

    /// <summary>
    /// Creates the last gate. The villain sits behind it, and the rabbit with its scarf appears beside the piece in front of it.
    /// </summary>
    private static GameObject Gate(PlacementContext placementContext)
    {
        var villain = new GameObject("Villain", new Puppet("people/villain"), new Animator(), new Blinking())
        {
            Position = BodyFactory.Feet + new Vector2(1.15f, 0.1f),
        };
        var rabbit = Friend(BodyFactory.Feet + new Vector2(1.05f, -0.72f));
        foreach (var puppet in rabbit.AllBelow<Puppet>(includeInactive: true)) puppet.Show("scarf");
        var gate = CommonTemplates.Gate("meadow", placementContext, new SneezingGate { Villain = villain, Friend = rabbit });
        gate.Add(villain);
        gate.Add(rabbit);
        return gate;
    }

    private static GameObject Friend(Vector2 place)
    {
        var puppet = new Puppet("people/rabbit");
        puppet.Show("bandage", false);
        return new GameObject("Rabbit", puppet, new Animator(new AnimatorState("Idle", "ears")), new Blinking())
        {
            Position = place,
            Scale = new Vector2(0.85f),
        };
    }

    private static GameObject Night(string piece) =>
        BodyFactory.Puppet($"pieces/{piece}", "night", ChessPieceAnimator.States(), new ChessPieceAnimator { IdleClip = "special" });

    /// <summary>Creates the piece of a creature that moves like a chess piece, and can be captured like one.</summary>
    private static BoardPiece ChessCreature(PlacementContext placementContext, BoardPieceBehavior behavior, BoardPieceMoveProvider moves)
    {
        var piece = CommonTemplates.Creature(placementContext, behavior);
        (piece.Eatable, piece.MoveProviders) = (true, [moves]);
        return piece;
    }
}
