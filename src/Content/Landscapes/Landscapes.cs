namespace Pawnhollow.Content;

/// <summary>The landscapes of the game. A new one is a file beside this one, and a word in this list.</summary>
public static class Landscapes
{
    public static IReadOnlyList<Landscape> All => [Beach.Landscape, Meadow.Landscape, Castle.Landscape, Snow.Landscape];

    /// <summary>Their names, which are folders below assets/art.</summary>
    public static IEnumerable<string> Names => All.Select(landscape => landscape.Name);

    public static Landscape? Find(string? name) => All.FirstOrDefault(landscape => landscape.Name == name);

    /// <summary>The one in which a match is played.</summary>
    public static Landscape Of(BattleArena arena) => All.First(landscape => landscape.Ground == arena.Tile.Name);
}
