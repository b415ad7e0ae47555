namespace Pawnhollow.Content;

/// <summary>What stands round the board in each arena: a corner for each side, where a friend watches.</summary>
internal static class Arenas
{
    private const int PiecesOfWall = 14;

    private static readonly Dictionary<string, ArenaDecor> Decors = new()
    {
        ["beach"] = new("lighthouse")
        {
            HasSea = true,
            Home = new(new("palm-1", -7.6f, -0.5f), Crab(-5.4f), new("sandcastle", -7.1f, 4, 0.8f), new("ball", -6.2f, 4)),
            Guest = new(new("palm-2", 7.6f, -0.5f), new("urchin", 6.5f, 4, 0.9f) { Habit = "giggle", Joy = "bow" },
                new("rock-2", 7.4f, 3.9f), new("driftwood", 5.3f, 4)),
            FriendsLeft = new(new("palm-1", -7.6f, -0.5f), Crab(-5.4f), new("bucket", -7.4f, 4), new("sandcastle", -6.4f, 4, 0.8f)),
            FriendsRight = new(new("palm-2", 7.6f, -0.5f), new("starfish", 5.3f, 4),
                new("sandcastle", 7.2f, 4, 0.8f), new("ball", 6.2f, 4)),
            Far = [new("boat", -5.6f, -3, 0.7f)],
        },
        ["meadow"] = new("castle")
        {
            Home = new(new("tree-2", -7.6f, -0.6f), Bee(-6.4f), new("beehive", -7.3f, 4), new("tulips-1", -5.4f, 4)),
            Guest = new(new("tree-1", 7.6f, -0.6f), new("mole", 6.4f, 4, 0.9f) { Habit = "giggle", Joy = "bow" },
                new("mushroom", 7.4f, 4), new("rock-2", 5.3f, 3.9f)),
            FriendsLeft = new(new("tree-2", -7.6f, -0.6f), new("snail", -6.2f, 4, 0.9f) { Habit = "peep", Joy = "peep" },
                new("log", -7.2f, 4), new("tulips-1", -5.3f, 4)),
            FriendsRight = new(new("tree-1", 7.6f, -0.6f), Bee(6.2f), new("bush-2", 7.2f, 4), new("tulips-2", 5.3f, 4)),
            Far =
            [
                new("tree-1", -7.2f, -3, 0.6f), new("bush-1", -4.7f, -3.1f), new("bush-1", 6.6f, -3.1f, 0.6f), new("bush-2", 4.8f, -3, 0.7f),
            ],
        },
        ["castle"] = new("snow")
        {
            Far = [.. Wall(isLeft: true), .. Wall(isLeft: false)],
            Home = CastleHome,
            Guest = new(new("lamp", 7.7f, -0.3f), new("guard", 6.4f, 4, 0.85f) { Habit = "look", Joy = "salute" },
                new("barrel", 7.3f, 4, 0.9f), new("rock-2", 5.3f, 3.9f)),
            FriendsLeft = CastleHome,
            FriendsRight = new(new("ball-tree", 7.6f, -0.3f), new("ghost", 6.3f, 4, 0.85f) { Habit = "boo", Joy = "boo" },
                new("barrel", 7.3f, 4, 0.9f), new("tall-grass", 5.3f, 4, 0.7f)),
        },
        ["snow"] = new("mountains")
        {
            Home = new(new("fir-1", -7.6f, -0.3f), Penguin(-6), new("sled", -7.2f, 4)),
            Guest = new(new("fir-2", 7.6f, -0.3f), new("seal", 6, 4, 0.9f) { Habit = "duck", Joy = "bounce" },
                new("ice", 7.2f, 4), new("rock-3", 5.2f, 4, 0.7f)),
            FriendsLeft = new(new("fir-1", -7.6f, -0.3f), new("snowman", -6, 4, 0.8f) { Habit = "giggle", Joy = "bow" },
                new("sled", -7.2f, 4)),
            FriendsRight = new(new("fir-1", 7.6f, -0.3f), Penguin(6.5f), new("lantern", 7.4f, 4), new("rock-3", 5.4f, 4, 0.8f)),
            Far =
            [
                new("fir-2", -4.7f, -3, 0.65f), new("fir-2", -6.6f, -3.1f, 0.5f), new("fir-2", 5.5f, -3.1f, 0.5f),
                new("fir-1", -7.3f, -3.1f, 0.55f), new("fir-1", 4.8f, -3, 0.55f),
            ],
        },
    };

    private static ArenaCorner CastleHome => new(
        new("ball-tree", -7.6f, -0.3f), new("mouse", -6.1f, 4, 0.85f) { Habit = "squeak", Joy = "squeak" },
        new("fountain", -7.2f, 4), new("tall-grass", -5.3f, 4, 0.7f));

    public static ArenaDecor Of(BattleArena arena) => Decors[PlaceOf(arena)];

    /// <summary>The folder of its place below assets/art.</summary>
    public static string PlaceOf(BattleArena arena) => arena.Tile.Name[..arena.Tile.Name.IndexOf('/')];

    /// <summary>A low wall that goes on as far as the window reaches.</summary>
    private static IEnumerable<Decoration> Wall(bool isLeft)
    {
        for (var i = PiecesOfWall; i >= 0; i--)
        {
            var piece = new Decoration(i == 0 ? "wall-1000" : "wall-1100", -4.75f - 0.6f * i, -3.1f, 0.6f) { Sheet = "walls" };
            yield return isLeft ? piece : piece.Turned;
        }
    }

    private static Decoration Crab(float x) => new("crab", x, 4, 0.6f) { Habit = "pinch", Joy = "hop" };

    private static Decoration Bee(float x) => new("bee", x, 4, 0.85f) { Habit = "dance", Joy = "dance" };

    private static Decoration Penguin(float x) => new("penguin", x, 4, 0.85f) { Habit = "slide", Joy = "slide" };
}
