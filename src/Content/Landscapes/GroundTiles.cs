using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Board tiles of all landscapes, named after them: "beach/sand", "beach/stone", "beach/shallow" and so on.
/// "beach/water" is used where there is no ground, and "castle/pond" for deep water in the middle of land.
/// </summary>
public static class GroundTiles
{
    private static readonly ShoreColours Cave = Colours("cave", "c7a9a4", "8fb8c0", "6b8fa8", "c7d8dc", "8a6c7c", "9d7c84", "a88790", "8d6c7c");

    /// <summary>Returns the shore colours of a landscape with the usual cave. <see cref="ShoreColours"/> explains each colour.</summary>
    public static ShoreColours Shore(
        string landscape, string foam, string shallow, string surf, string ripple, string wet, string flat, string crest, string dune) =>
        Colours(landscape, foam, shallow, surf, ripple, wet, flat, crest, dune) with { Water = landscape + "/water#", Inside = Cave };

    public static void AddTo(Catalogue content)
    {
        foreach (var landscape in Landscapes.All)
        {
            var name = landscape.Name;
            foreach (var ground in landscape.Grounds)
            {
                Add(Squares(name, ground, 4) with
                {
                    Edges = name + "/tiles#",
                    ShoreNames = ground == landscape.Grounds[0] ? "shore-" : ground + "-shore-",
                    Shore = landscape.Shore,
                });
            }
            Add(Squares(name, "shallow", 2) with { IsWater = true });
            Add(new BoardTile($"{name}/water"));
            // Deep water in the middle of land, without cells.
            Add(new BoardTile($"{name}/pond") { IsWater = true });
            Add(new BoardRuleTile($"{name}/path", GetJoinRules($"{name}/tiles#path-")));
            foreach (var trace in (string[])["steps", "track"]) Add(new BoardRandomTile($"{name}/{trace}", $"{name}/tiles#{trace}"));
        }

        void Add(BoardTile tile) => content.Add(tile.Name, tile);
    }

    /// <summary>
    /// Returns rules for 16 pictures that connect to the same tile on the four sides. Their names end with four digits, for left, right,
    /// above and below: 1 where the tile continues.
    /// </summary>
    public static TilingRule[] GetJoinRules(string name) => [.. Enumerable.Range(0, 16).Select(sides =>
    {
        var pattern = Convert.ToString(sides, 2).PadLeft(4, '0');
        var (left, right, above, below) = (Symbol(pattern[0]), Symbol(pattern[1]), Symbol(pattern[2]), Symbol(pattern[3]));
        return new TilingRule($".{above}. {left}{right} .{below}.", name + pattern);
    })];

    private static ShoreColours Colours(string landscape, params string[] colours)
    {
        var found = Array.ConvertAll(colours, SKColor.Parse);
        return new ShoreColours(landscape + "/land#", found[0], found[1], found[2], found[3], found[4], found[5], found[6], found[7]);
    }

    private static char Symbol(char digit) => digit == '1' ? '+' : '-';

    private static BoardCellTile Squares(string landscape, string ground, int drawings) =>
        new($"{landscape}/{ground}", Drawings(landscape, ground + "-light", drawings), Drawings(landscape, ground + "-dark", drawings));

    private static string[] Drawings(string landscape, string name, int count) =>
        [.. Enumerable.Range(1, count).Select(number => $"{landscape}/tiles#{name}-{number}")];
}
