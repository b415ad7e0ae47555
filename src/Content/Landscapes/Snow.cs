using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>Defines the landscape of the snow: ice and firs, with igloos instead of caves.</summary>
public static class Snow
{
    /// <summary>Blue shadow, because the default one looks pink on snow.</summary>
    private static readonly SKColor Shadow = new(0x4c, 0x56, 0x96, 0x4c);

    private static readonly ShoreColours Igloo = GroundTiles.Shore("snow", foam: "fbfbf6", shallow: "c4e2ec", surf: "8bc0d6", ripple: "e2f1f5",
        wet: "7fa6c2", flat: "8fb5cf", crest: "d3e6ef", dune: "86adc8") with
    {
        Land = "snow/inside#",
        Water = null,
        Inside = null,
        Shadow = Shadow,
    };

    public static Landscape Landscape { get; } = new("snow")
    {
        Grounds = ["snow", "ice-field"],
        // Foam and land are both white, so the foam needs a pale shadow: a dark one would look like teeth.
        Shore = GroundTiles.Shore("snow", foam: "fbfbf6", shallow: "c4e2ec", surf: "8bc0d6", ripple: "e2f1f5",
            wet: "e6edf3", flat: "d9e4ee", crest: "eef3f6", dune: "d2dfea") with
        {
            Shadow = Shadow,
            FoamShadow = new SKColor(0x8f, 0xb4, 0xc8, 0x50),
            Inside = Igloo,
        },
        Squares = (new(0xdc, 0xe8, 0xef), new(0xb4, 0xcc, 0xdc)),
        Decorations = ["fir-1", "fir-2", "lantern", "sled", "floe", "rock-2"],
        Hill = "won-hill-snow",
        NextBoard = [("fir-1", -78, 96, 0.62f), ("fir-2", 84, 104, 0.62f), ("door", 0, 62, 1)],
        Horizon = "mountains",
        LastFreedPiece = "bishop",
        ArenaColour = new(0xd6, 0xe8, 0xf0),
        Arena = new()
        {
            Home = new(new("fir-1", -7.6f, -0.3f), Penguin(-6), new("sled", -7.2f, 4)),
            Guest = new(new("fir-2", 7.6f, -0.3f), new("seal", 6, 4, 0.9f) { IdleClip = "duck", CelebrationClip = "bounce" },
                new("ice", 7.2f, 4), new("rock-3", 5.2f, 4, 0.7f)),
            FriendsLeft = new(new("fir-1", -7.6f, -0.3f), new("snowman", -6, 4, 0.8f) { IdleClip = "giggle", CelebrationClip = "bow" },
                new("sled", -7.2f, 4)),
            FriendsRight = new(new("fir-1", 7.6f, -0.3f), Penguin(6.5f), new("lantern", 7.4f, 4), new("rock-3", 5.4f, 4, 0.8f)),
            Background =
            [
                new("fir-2", -4.7f, -3, 0.65f), new("fir-2", -6.6f, -3.1f, 0.5f), new("fir-2", 5.5f, -3.1f, 0.5f),
                new("fir-1", -7.3f, -3.1f, 0.55f), new("fir-1", 4.8f, -3, 0.55f),
            ],
        },
    };

    private static Decoration Penguin(float x) => new("penguin", x, 4, 0.85f) { IdleClip = "slide", CelebrationClip = "slide" };
}
