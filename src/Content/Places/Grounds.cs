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

    /// <summary>The places, which are folders below assets/art.</summary>
    public static IEnumerable<string> Places => Land.Keys;

    public static void Install(Catalogue content)
    {
        foreach (var (place, land) in Land)
        {
            foreach (var ground in land) Add(Squares(place, ground, 4) with { Edge = $"{place}/tiles#shore-" });
            Add(Squares(place, "shallow", 2));
            Add(new BoardTile($"{place}/water"));
        }

        void Add(BoardTile tile) => content.Add(tile.Name, tile);
    }

    private static BoardCellTile Squares(string place, string ground, int drawings) =>
        new($"{place}/{ground}", Drawings(place, ground + "-light", drawings), Drawings(place, ground + "-dark", drawings));

    private static string[] Drawings(string place, string name, int count) =>
        [.. Enumerable.Range(1, count).Select(number => $"{place}/tiles#{name}-{number}")];
}
