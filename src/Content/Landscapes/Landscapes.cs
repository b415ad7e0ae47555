namespace Pawnhollow.Content;

/// <summary>The landscapes of the game, in the order of the story. To add one, create a file in this folder and list it in <see cref="All"/>.</summary>
public static class Landscapes
{
    public static IReadOnlyList<Landscape> All => [Beach.Landscape, Meadow.Landscape, Snow.Landscape, Castle.Landscape];

    /// <summary>Names of the landscapes, which are also folders in assets/art.</summary>
    public static IEnumerable<string> Names => All.Select(landscape => landscape.Name);

    /// <summary>Returns the landscape of an arena, found by its ground tile.</summary>
    public static Landscape Of(BattleArena arena) => All.First(landscape => landscape.Ground == arena.Tile.Name);
}
