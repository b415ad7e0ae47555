using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// What boards are painted with. Each place has its own, named after it: "beach/sand", "beach/stone", "beach/shallow" and so on.
/// "beach/water" is painted where there is nothing to stand on, and "castle/pond" where deep water lies in the middle of land.
/// </summary>
public static class Grounds
{
    private static readonly Dictionary<string, string[]> Land = new()
    {
        ["beach"] = ["sand", "stone"],
        ["meadow"] = ["grass", "earth"],
        ["castle"] = ["stone"],
        ["snow"] = ["snow", "ice-field"],
    };

    /// <summary>On snow the usual one is as pink as a cold nose.</summary>
    private static readonly SKColor SnowShadow = new(0x4c, 0x56, 0x96, 0x4c);

    private static readonly Dictionary<string, ShoreColours> Shores = new()
    {
        ["beach"] = Shore("beach", "fffdf4", "c6eee0", "8fd8cc", "e9f8ef", "ebc88f", "f5d79d", "fce7b9", "edc489"),
        ["meadow"] = Shore("meadow", "fffdf4", "b9e6d6", "7fc9bd", "def3e8", "b7d078", "c6da85", "dcebA0", "b4cf74") with { IsWild = true },
        ["castle"] = Shore("castle", "eef7ec", "a9d6cb", "78b6b0", "cbe8dd", "cabbb0", "dccfc3", "efe5db", "cfc0b5"),
        // White on white: what lies behind the foam must not look like teeth.
        ["snow"] = Shore("snow", "fbfbf6", "c4e2ec", "8bc0d6", "e2f1f5", "e6edf3", "d9e4ee", "eef3f6", "d2dfea") with
        {
            Shadow = SnowShadow,
            FoamShadow = new SKColor(0x8f, 0xb4, 0xc8, 0x50),
        },
    };

    private static readonly ShoreColours Cave =
        Shore("cave", "c7a9a4", "8fb8c0", "6b8fa8", "c7d8dc", "8a6c7c", "9d7c84", "a88790", "8d6c7c");

    private static readonly ShoreColours Igloo =
        Shore("snow", "fbfbf6", "c4e2ec", "8bc0d6", "e2f1f5", "7fa6c2", "8fb5cf", "d3e6ef", "86adc8") with
        {
            Land = "snow/inside#",
            Shadow = SnowShadow,
        };

    /// <summary>The places, which are folders below assets/art.</summary>
    public static IEnumerable<string> Places => Land.Keys;

    /// <summary>What the land of a place can be made of; the first is the usual one.</summary>
    public static IReadOnlyList<string> Of(string place) => [.. Land[place].Select(ground => $"{place}/{ground}")];

    public static void AddTo(Catalogue content)
    {
        foreach (var (place, land) in Land)
        {
            foreach (var ground in land)
            {
                Add(Squares(place, ground, 4) with
                {
                    Edges = place + "/tiles#",
                    ShoreNames = ground == land[0] ? "shore-" : ground + "-shore-",
                    Shore = Shores[place] with { Water = place + "/water#", Inside = place == "snow" ? Igloo : Cave },
                });
            }
            Add(Squares(place, "shallow", 2) with { IsWater = true });
            Add(new BoardTile($"{place}/water"));
            // The same without squares, in the middle of land.
            Add(new BoardTile($"{place}/pond") { IsWater = true });
            Add(new BoardRuleTile($"{place}/path", Joined($"{place}/tiles#path-")));
            foreach (var trace in (string[])["steps", "track"]) Add(new BoardRandomTile($"{place}/{trace}", $"{place}/tiles#{trace}"));
        }

        void Add(BoardTile tile) => content.Add(tile.Name, tile);
    }

    /// <summary>
    /// Sixteen pictures that join the same tile at the four sides. Their names end with four signs, for left, right, above and below: 1
    /// where it goes on.
    /// </summary>
    public static TilingRule[] Joined(string name) => [.. Enumerable.Range(0, 16).Select(sides =>
    {
        var signs = Convert.ToString(sides, 2).PadLeft(4, '0');
        var (left, right, above, below) = (Sign(signs[0]), Sign(signs[1]), Sign(signs[2]), Sign(signs[3]));
        return new TilingRule($".{above}. {left}{right} .{below}.", name + signs);
    })];

    private static ShoreColours Shore(string place, params string[] colours)
    {
        var found = Array.ConvertAll(colours, SKColor.Parse);
        return new ShoreColours(place + "/land#", found[0], found[1], found[2], found[3], found[4], found[5], found[6], found[7]);
    }

    private static char Sign(char sign) => sign == '1' ? '+' : '-';

    private static BoardCellTile Squares(string place, string ground, int drawings) =>
        new($"{place}/{ground}", Drawings(place, ground + "-light", drawings), Drawings(place, ground + "-dark", drawings));

    private static string[] Drawings(string place, string name, int count) =>
        [.. Enumerable.Range(1, count).Select(number => $"{place}/tiles#{name}-{number}")];
}
