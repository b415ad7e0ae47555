/*
 * Holds the beach as one Landscape object, built once when the class is initialised, with its
 * tiles, colours, decorations and the four corners of its arena.
 */
namespace Pawnhollow.Content;

/// <summary>Defines the landscape of the beach: sand and palms by the sea.</summary>
public static class Beach
{
    /// <summary>
    /// The order of the grounds counts: GroundTiles gives the first, sand, the plain names
    /// "shore-", and stone the names "stone-shore-".
    /// </summary>
    public static Landscape Landscape { get; } = new("beach")
    {
        Grounds = ["sand", "stone"],
        Shore = GroundTiles.Shore("beach", foam: "fffdf4", shallow: "c6eee0", surf: "8fd8cc", ripple: "e9f8ef",
            wet: "ebc88f", flat: "f5d79d", crest: "fce7b9", dune: "edc489"),
        Squares = (new(0xf7, 0xdc, 0x9f), new(0xe0, 0xb0, 0x70)),
        Decorations =
        [
            "palm-1", "palm-2", "sandcastle", "parasol", "ball", "shells", "sea-grass", "rock-2", "boat", "reef", "starfish", "driftwood", "buoy",
        ],
        Horizon = "lighthouse",
        ArenaColour = new(0xf9, 0xdf, 0xae),
        Arena = new()
        {
            HasSea = true,
            Home = new(new("palm-1", -7.6f, -0.5f), Crab, new("sandcastle", -7.1f, 4, 0.8f), new("ball", -6.2f, 4)),
            Guest = new(new("palm-2", 7.6f, -0.5f), new("urchin", 6.5f, 4, 0.9f) { IdleClip = "giggle", CelebrationClip = "bow" },
                new("rock-2", 7.4f, 3.9f), new("driftwood", 5.3f, 4)),
            FriendsLeft = new(new("palm-1", -7.6f, -0.5f), Crab, new("bucket", -7.4f, 4), new("sandcastle", -6.4f, 4, 0.8f)),
            FriendsRight = new(new("palm-2", 7.6f, -0.5f), new("starfish", 5.3f, 4),
                new("sandcastle", 7.2f, 4, 0.8f), new("ball", 6.2f, 4)),
            Background = [new("boat", -5.6f, -3, 0.7f)],
        },
    };

    /// <summary>
    /// Makes a new crab at each read, so Home and FriendsLeft don't share one. As a property it
    /// also works while Landscape is being initialised, whereas a static field declared down here
    /// would still be unset.
    /// </summary>
    private static Decoration Crab => new("crab", -5.4f, 4, 0.6f) { IdleClip = "pinch", CelebrationClip = "hop" };
}
