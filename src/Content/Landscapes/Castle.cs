/*
 * Holds the castle as one Landscape object, built once when the class is initialised. Its arena
 * reuses one corner design for two places and gets its background from a loop that lays the wall
 * piece by piece.
 */
namespace Pawnhollow.Content;

/// <summary>Defines the landscape of the castle: stone courts behind low walls.</summary>
public static class Castle
{
    /// <summary>
    /// The index of the outermost piece, not the count: with index 0, each side has 15 pieces.
    /// </summary>
    private const int WallSegments = 14;

    public static Landscape Landscape { get; } = new("castle")
    {
        Grounds = ["stone"],
        Shore = GroundTiles.Shore("castle", foam: "eef7ec", shallow: "a9d6cb", surf: "78b6b0", ripple: "cbe8dd",
            wet: "cabbb0", flat: "dccfc3", crest: "efe5db", dune: "cfc0b5"),
        Squares = (new(0xd9, 0xc9, 0xbb), new(0xb6, 0xa2, 0x97)),
        Decorations = ["ball-tree", "barrel", "fountain", "lamp", "swan", "rock-2"],
        NextBoard = [("ball-tree", -76, 92, 0.72f), ("lamp", 84, 88, 0.72f), ("door", 0, 62, 1)],
        Horizon = "snow",
        LastFreedPiece = "queen",
        ArenaColour = new(0xd8, 0xcf, 0xc4),
        Arena = new()
        {
            Home = Home,
            Guest = new(new("lamp", 7.7f, -0.3f), new("guard", 6.4f, 4, 0.85f) { IdleClip = "look", CelebrationClip = "salute" },
                new("barrel", 7.3f, 4, 0.9f), new("rock-2", 5.3f, 3.9f)),
            FriendsLeft = Home,
            FriendsRight = new(new("ball-tree", 7.6f, -0.3f), new("ghost", 6.3f, 4, 0.85f) { IdleClip = "boo", CelebrationClip = "boo" },
                new("barrel", 7.3f, 4, 0.9f), new("tall-grass", 5.3f, 4, 0.7f)),
            Background = [.. Wall(isLeft: true), .. Wall(isLeft: false)],
        },
    };

    /// <summary>
    /// Builds a new corner at each read, so Home and FriendsLeft get equal but separate ones.
    /// </summary>
    private static ArenaCorner Home => new(
        new("ball-tree", -7.6f, -0.3f), new("mouse", -6.1f, 4, 0.85f) { IdleClip = "squeak", CelebrationClip = "squeak" },
        new("fountain", -7.2f, 4), new("tall-grass", -5.3f, 4, 0.7f));

    /// <summary>Returns one side of the wall behind the board, long enough for the widest window.</summary>
    private static IEnumerable<Decoration> Wall(bool isLeft)
    {
        // Runs from the outside to the middle. On the left, x goes from -4.75 - 0.6 * 14 = -13.15
        // to -4.75.
        for (var i = WallSegments; i >= 0; i--)
        {
            // Index 0 is the inner end of the wall and has its own picture. Positions are worked
            // out for the left side only, and the right side takes the mirrored piece.
            var piece = new Decoration(i == 0 ? "wall-1000" : "wall-1100", -4.75f - 0.6f * i, -3.1f, 0.6f) { Sheet = "walls" };
            yield return isLeft ? piece : piece.Mirrored;
        }
    }
}
