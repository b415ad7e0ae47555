namespace Pawnhollow.Content;

/// <summary>Defines the landscape of the meadow: grass, trees and ponds.</summary>
public static class Meadow
{
    public static Landscape Landscape { get; } = new("meadow")
    {
        Grounds = ["grass", "earth"],
        Shore = GroundTiles.Shore("meadow", foam: "fffdf4", shallow: "b9e6d6", surf: "7fc9bd", ripple: "def3e8",
            wet: "b7d078", flat: "c6da85", crest: "dceba0", dune: "b4cf74") with
        {
            IsWild = true,
        },
        Squares = (new(0xc4, 0xd6, 0x78), new(0x93, 0xb5, 0x5a)),
        Decorations =
        [
            "tree-1", "tree-2", "bush-1", "bush-2", "tulips-1", "tulips-2", "tuft", "log", "mushroom", "beehive", "boat", "rock-2", "reeds",
        ],
        Horizon = "castle",
        LastFreedPiece = "knight",
        ArenaColour = new(0xb7, 0xd0, 0x7a),
        Arena = new()
        {
            Home = new(new("tree-2", -7.6f, -0.6f), Bee(-6.4f), new("beehive", -7.3f, 4), new("tulips-1", -5.4f, 4)),
            Guest = new(new("tree-1", 7.6f, -0.6f), new("mole", 6.4f, 4, 0.9f) { IdleClip = "giggle", CelebrationClip = "bow" },
                new("mushroom", 7.4f, 4), new("rock-2", 5.3f, 3.9f)),
            FriendsLeft = new(new("tree-2", -7.6f, -0.6f), new("snail", -6.2f, 4, 0.9f) { IdleClip = "peep", CelebrationClip = "peep" },
                new("log", -7.2f, 4), new("tulips-1", -5.3f, 4)),
            FriendsRight = new(new("tree-1", 7.6f, -0.6f), Bee(6.2f), new("bush-2", 7.2f, 4), new("tulips-2", 5.3f, 4)),
            Background =
            [
                new("tree-1", -7.2f, -3, 0.6f), new("bush-1", -4.7f, -3.1f), new("bush-1", 6.6f, -3.1f, 0.6f), new("bush-2", 4.8f, -3, 0.7f),
            ],
        },
    };

    private static Decoration Bee(float x) => new("bee", x, 4, 0.85f) { IdleClip = "dance", CelebrationClip = "dance" };
}
