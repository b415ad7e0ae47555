namespace Pawnhollow.Engine;

/// <summary>The sorting layers, from back to front.</summary>
internal static class SortingLayers
{
    private static readonly string[] Names = ["Default", "Gameplay", "UI"];

    public static int RankOf(string name)
    {
        var rank = Array.IndexOf(Names, name);
        return rank >= 0 ? rank : throw new ArgumentException(
            $"There is no sorting layer \"{name}\". There are, from back to front: {string.Join(", ", Names)}.", nameof(name));
    }

    public static string NameOf(int rank) => Names[rank];
}
