using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// What boards are painted with. Each place has its own, named after it: "beach/sand", "beach/stone", "beach/shallow" and so on.
/// "beach/water" is painted where there is nothing to stand on.
/// </summary>
public static class Grounds
{
    private static readonly Dictionary<string, string[]> Land = new()
    {
        ["beach"] = ["sand", "stone"],
        ["meadow"] = ["grass"],
        ["castle"] = ["stone"],
        ["snow"] = ["snow"],
    };

    /// <summary>Shallow water, a little darker than that on the shore itself.</summary>
    private static readonly Dictionary<string, SKColor> Surf = new()
    {
        ["beach"] = new(0x8f, 0xd8, 0xcc),
        ["meadow"] = new(0x7f, 0xc9, 0xbd),
        ["castle"] = new(0x78, 0xb6, 0xb0),
        ["snow"] = new(0x8b, 0xc0, 0xd6),
    };

    /// <summary>The places, which are folders below assets/art.</summary>
    public static IEnumerable<string> Places => Land.Keys;

    /// <summary>What the land of a place can be made of; the first is the usual one.</summary>
    public static IReadOnlyList<string> Of(string place) => [.. Land[place].Select(ground => $"{place}/{ground}")];

    public static void Install(Catalogue content)
    {
        foreach (var (place, land) in Land)
        {
            foreach (var ground in land) Add(Squares(place, ground, 4) with { Edges = place + "/tiles#", Surf = Surf[place] });
            Add(Squares(place, "shallow", 2));
            Add(new BoardTile($"{place}/water"));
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

    private static char Sign(char sign) => sign == '1' ? '+' : '-';

    private static BoardCellTile Squares(string place, string ground, int drawings) =>
        new($"{place}/{ground}", Drawings(place, ground + "-light", drawings), Drawings(place, ground + "-dark", drawings));

    private static string[] Drawings(string place, string name, int count) =>
        [.. Enumerable.Range(1, count).Select(number => $"{place}/tiles#{name}-{number}")];
}
