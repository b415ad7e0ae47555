using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>The map objects for boards with battles, hunts or traps.</summary>
public static class BattleTemplates
{
    public static void AddTo(Catalogue content)
    {
        foreach (var landscape in Landscapes.Names)
        {
            content.Add<ObjectTemplate>($"{landscape}/spikes", placementContext =>
            {
                var settings = placementContext.Definition.Settings;
                return settings.Flag("asleep") ? FixedSpikes(landscape) : AlternatingSpikes(landscape, settings.Flag("out", true));
            });
        }
        content.Add<ObjectTemplate>("Promotion", PromotionSquare);
        content.Add<ObjectTemplate>("Crown", _ => Crown(content.Get<Item>("crown")));
        content.Add<ObjectTemplate>("Rabbit", placementContext => Rabbit(placementContext.Definition.Waypoints));
        content.Add<ObjectTemplate>("Battle entry", BattleEntry);
    }

    /// <summary>Creates spikes that go in or come out each time the player's piece moves.</summary>
    private static GameObject AlternatingSpikes(string landscape, bool areOutAtStart)
    {
        var behavior = new BehaviorSpikes();
        return new GameObject("Spikes",
            new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Behaviors = new() { SubBehaviors = [behavior] } },
            new BoardObjectRenderer(), new Spikes { AreOutAtStart = areOutAtStart }, behavior, new SpikesInteractors())
        {
            BodyFactory.Body(new Puppet($"{landscape}/things/spikes"),
                new Animator(new("Rest"), new("Open", "open") { On = "Open" }, new("Close", "close") { On = "Close" })),
        };
    }

    /// <summary>
    /// Creates spikes that are always out, as the player can see. A piece that stops on them is knocked back to where it came from.
    /// </summary>
    private static GameObject FixedSpikes(string landscape) => new("Spikes",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, IsKnownToPlayer = true }, new BoardObjectRenderer(), new KnockbackTrap(),
        new SpikeBounceEffect())
    {
        BodyFactory.Body(new Puppet($"{landscape}/things/spikes"), new Animator()),
    };

    /// <summary>
    /// Creates a cell where a pawn of the <c>team</c> becomes a <c>piece</c>. An icon on it alternates between the two; a piece that
    /// stands there covers the icon.
    /// </summary>
    private static GameObject PromotionSquare(PlacementContext placementContext)
    {
        var settings = placementContext.Definition.Settings;
        var (team, piece) = (settings.Text("team", ChessPieces.BlackTeam), settings.Text("piece", "q"));
        if (team is not (ChessPieces.BlackTeam or ChessPieces.WhiteTeam))
        {
            throw new MapException(
                $"\"team\" is \"{team}\", expected \"{ChessPieces.BlackTeam}\" (the player's) or \"{ChessPieces.WhiteTeam}\".");
        }
        if (piece is not ("q" or "r" or "b" or "n")) throw new MapException($"\"piece\" is \"{piece}\", expected q, r, b or n.");
        var colours = team == ChessPieces.WhiteTeam ? "night" : null;
        var icon = new PawnPromotion(Figure("pawn", colours), Figure(ChessPieces.Kinds[piece], colours));
        return new GameObject("promotion",
            new BoardPiece { Type = BoardPieceType.Interactive, PieceName = "promotion", Walkable = true },
            new BoardSpriteRenderer { Layer = BoardLayer.GroundOver },
            new InteractorPromotion
            {
                AllowedTeam = team,
                PieceConfPromotion = placementContext.Content.Get<BoardPieceConfig>($"{team} {piece}"),
                AudioEventPromotion = new AudioEvent("effects/promotion"),
                Particles = Effects.Sparks,
            })
        {
            new GameObject("Body", new Sprite("markers/promotion")),
            new GameObject("Sign", icon, new BoardObjectRenderer { Layer = BoardLayer.Pieces })
            {
                Position = BodyFactory.Feet + new Vector2(0, 0.05f),
            },
        };
    }

    private static GameObject Figure(string piece, string? colours)
    {
        var figure = BodyFactory.Puppet($"pieces/{piece}", colours, ChessPieceAnimator.States(), new ChessPieceAnimator());
        (figure.Position, figure.Scale) = (default, new Vector2(0.5f));
        return figure;
    }

    /// <summary>
    /// Creates the crown that decides a battle. It belongs to the opponent and never moves; the player wins by capturing it.
    /// </summary>
    private static GameObject Crown(Item item) => new("Crown",
        new BoardPiece { Type = BoardPieceType.Chess, Team = ChessPieces.WhiteTeam, Eatable = true },
        new BoardObjectRenderer(), new BoardPieceItem { Item = item, IsPrize = true })
    {
        BodyFactory.Body(new Sprite("items/crown")),
    };

    /// <summary>Creates a rabbit that hops along its path, two cells at a time, and never onto another piece.</summary>
    private static GameObject Rabbit(IReadOnlyList<Cell> path)
    {
        var behavior = new BehaviorPath { Path = path };
        return new GameObject("rabbit",
            new BoardPiece
            {
                Type = BoardPieceType.Chess,
                Team = ChessPieces.WhiteTeam,
                Eatable = true,
                IsFriend = true,
                MoveProviders = [ChessRules.Rabbit],
                Behaviors = new() { SubBehaviors = [behavior] },
            },
            new BoardObjectRenderer(), behavior)
        {
            BodyFactory.Puppet("people/rabbit", null, new Animator(
                new("Idle", "idle"),
                new("Happy", "happy") { While = "Happy" },
                new("Afraid", "afraid") { While = "Afraid" },
                new("Move", "leap") { Then = "Idle" },
                new("Caught", "caught"),
                new("Healed", "healed") { Then = "Idle" }), new ChessPieceAnimator()),
        };
    }

    private static GameObject BattleEntry(PlacementContext placementContext)
    {
        var entry = new InteractorLaunchBattle { WaitDuration = 0.5 };
        placementContext.LinkBoard("battle", board => entry.BattleBoard = board);
        return new GameObject("Battle entry", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true },
            new BoardSpriteRenderer { Layer = BoardLayer.GroundOver }, entry)
        {
            new GameObject("Rug", new Sprite("castle/things/rug")),
            // The marker that other battles have on their first cells. It is needed because no enemy is visible here yet.
            new GameObject("Body", new Sprite("markers/way-on")),
        };
    }
}
