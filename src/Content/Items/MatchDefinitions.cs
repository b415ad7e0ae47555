using Pawnhollow.ChessEngine;

namespace Pawnhollow.Content;

/// <summary>The opponents and arenas of chess matches.</summary>
public static class MatchDefinitions
{
    private const string Openings = "chess/openings";

    /// <summary>The opponents, from the weakest to the strongest. The player sees their stats: attack, defence and looking ahead.</summary>
    /// <remarks>
    /// Each wins about three of four matches against the one before, and the first suits a child who has just learnt the moves. Run the
    /// long form of RivalLadderTests after a change.
    /// </remarks>
    private static readonly (string Kind, string Outfit, float[] Stats, AISettings Play)[] Rivals =
    [
        ("pawn", "royal", [0.3f, 0.2f, 0.2f], Play(ahead: 1, chances: 0.05, threats: 0, judgement: 0)),
        ("knight", "gardener", [0.5f, 0.3f, 0.4f], Play(ahead: 1, chances: 0.11, threats: 0, judgement: 0)),
        ("bishop", "stargazer", [0.4f, 0.6f, 0.5f], Play(ahead: 1, chances: 0.18, threats: 0.2, judgement: 0.1)),
        ("rook", "pirate", [0.6f, 0.8f, 0.6f], Play(ahead: 2, chances: 0.25, threats: 0.33, judgement: 0.15)),
        ("queen", "winter", [0.9f, 0.8f, 0.8f], Play(ahead: 2, chances: 0.38, threats: 0.4, judgement: 0.2) with { Book = Openings, MaxBookPly = 10 }),
        ("king", "bee", [1, 1, 1], Play(ahead: 3, chances: 0.45, threats: 0.5, judgement: 0.35) with { Book = Openings }),
    ];

    /// <summary>Returns the opponents, from the weakest to the strongest.</summary>
    public static IEnumerable<Challenger> GetRivals(ItemDataBase items) =>
        Rivals.Select(rival => (Challenger)items.GetItem($"rival-{rival.Kind}"));

    public static IEnumerable<BattleArena> GetArenas(ItemDataBase items) =>
        Landscapes.Names.Select(name => (BattleArena)items.GetItem($"arena-{name}"));

    /// <summary>
    /// Adds the opponents and arenas, and returns them as items. They need no place in the bag, because every player has them all.
    /// </summary>
    /// <param name="content">Receives the item types.</param>
    /// <param name="outfits">The outfits that opponents can wear.</param>
    public static IReadOnlyList<Item> AddTo(Catalogue content, IReadOnlyList<Outfit> outfits)
    {
        var challengers = new ItemType("ChallengerItemType") { Multiplicity = 1, Stackable = false };
        var arenas = new ItemType("ArenaItemType") { Multiplicity = 1, Stackable = false };
        Item[] items =
        [
            .. Rivals.Select(rival => new Challenger($"rival-{rival.Kind}", challengers)
            {
                Body = $"pieces/{rival.Kind}@night",
                RendererTemplate = $"pieces/{rival.Kind}",
                Outfit = outfits.First(outfit => outfit.Name == $"outfit-{rival.Outfit}"),
                PlayerController = () => new AIPlayerController(rival.Play),
                Stats = rival.Stats,
                ItemTemplate = () => new GameObject(rival.Kind,
                    new Puppet($"pieces/{rival.Kind}") { Colours = "night" }, new Animator(), new Blinking()),
            }),
            .. Landscapes.All.Select(landscape => new BattleArena($"arena-{landscape.Name}", arenas)
            {
                Body = $"items/arena-{landscape.Name}",
                Icon = $"items/arena-{landscape.Name}",
                Tile = (BoardCellTile)content.Get<BoardTile>(landscape.Ground),
                Colour = landscape.ArenaColour,
                AmbientSound = new AudioEvent(landscape.Ambience),
            }),
        ];
        content.Add(challengers.Name, challengers);
        content.Add(arenas.Name, arenas);
        return items;
    }

    private static AISettings Play(int ahead, double chances, double threats, double judgement) => new()
    {
        SearchSettings = new SearchSettings
        {
            FixedSearchDepth = ahead,
            OwnTacticsVisibility = chances,
            EnemyTacticsVisibility = threats,
            Judgement = judgement,
        },
    };
}
