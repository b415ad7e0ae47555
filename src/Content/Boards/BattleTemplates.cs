using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>What a designer can put on boards where the child fights, is hunted or has to watch the ground.</summary>
public static class BattleTemplates
{
    public static void AddTo(Catalogue content)
    {
        // "out = false" lets them start hidden, "asleep" keeps them as they are.
        foreach (var landscape in Landscapes.Names)
            content.Add<ObjectTemplate>($"{landscape}/spikes", placementContext => Spikes(landscape, placementContext.Plan.Settings));
        content.Add<ObjectTemplate>("Promotion", PromotionSquare);
        content.Add<ObjectTemplate>("Crown", _ => Crown(content.Find<Item>("crown")));
        content.Add<ObjectTemplate>("Rabbit", placementContext => Rabbit(placementContext.Plan.Waypoints));
        content.Add<ObjectTemplate>("Battle entry", BattleEntry);
    }

    private static GameObject Spikes(string landscape, MapProperties settings)
    {
        if (settings.Flag("asleep") && settings.Flag("out", true)) return Prickles(landscape);
        var behavior = new BehaviorSpikes();
        return new GameObject("Spikes",
            new BoardPiece
            {
                Type = BoardPieceType.Interactive,
                Walkable = true,
                // Everybody sees that they never go in.
                IsKnownToPlayer = settings.Flag("asleep"),
                Behaviors = new() { SubBehaviors = settings.Flag("asleep") ? [] : [behavior] },
            },
            new BoardObjectRenderer(), new Spikes { AreOutAtStart = settings.Flag("out", true) }, behavior, new SpikesInteractors())
        {
            BodyFactory.Body(new Puppet($"{landscape}/things/spikes"),
                new Animator(new("Rest"), new("Open", "open") { On = "Open" }, new("Close", "close") { On = "Close" })),
        };
    }

    /// <summary>They never go in, as everybody sees. Who stops on them all the same hops back where it came from.</summary>
    private static GameObject Prickles(string landscape) => new("Spikes",
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, IsKnownToPlayer = true }, new BoardObjectRenderer(), new KnockbackTrap(),
        new SpikeBounceEffect())
    {
        BodyFactory.Body(new Puppet($"{landscape}/things/spikes"), new Animator()),
    };

    /// <summary>
    /// A pawn of its "team" becomes a "piece" there. A small sign on it turns from the one into the other and back. A piece that stands there hides
    /// it.
    /// </summary>
    private static GameObject PromotionSquare(PlacementContext placementContext)
    {
        var settings = placementContext.Plan.Settings;
        var (team, piece) = (settings.Text("team", ChessPieces.BlackTeam), settings.Text("piece", "q"));
        if (team is not (ChessPieces.BlackTeam or ChessPieces.WhiteTeam))
            throw new MapException($"\"team\" is \"{team}\"; it can be {ChessPieces.BlackTeam}, the child's, or {ChessPieces.WhiteTeam}.");
        if (piece is not ("q" or "r" or "b" or "n")) throw new MapException($"\"piece\" is \"{piece}\"; a pawn can become q, r, b or n.");
        var colours = team == ChessPieces.WhiteTeam ? "night" : null;
        var sign = new PawnPromotion(Figure("pawn", colours), Figure(ChessPieces.Kinds[piece], colours));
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
            new GameObject("Sign", sign, new BoardObjectRenderer { Layer = BoardLayer.Pieces })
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

    /// <summary>The crown for which one fights. It belongs to the other side and never moves. Who takes it wins.</summary>
    private static GameObject Crown(Item? item) => new("Crown",
        new BoardPiece { Type = BoardPieceType.Chess, Team = ChessPieces.WhiteTeam, Eatable = true },
        new BoardObjectRenderer(), new BoardPieceItem { Item = item, IsPrize = true })
    {
        BodyFactory.Body(new Sprite("items/crown")),
    };

    /// <summary>Hops round two squares at a time, and never onto anybody.</summary>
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
                new("Move", "leap") { SpeedBy = "Speed", Then = "Idle" },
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
            // The wreath that lies on the first squares of other fights, since here no enemy is seen yet.
            new GameObject("Body", new Sprite("markers/way-on")),
        };
    }
}
