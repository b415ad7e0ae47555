namespace Pawnhollow.Framework;

/// <summary>The avatars for profiles. Their names are stored and sent to services, so they must never change.</summary>
public static class Avatars
{
    private const string Unknown = "astronaut";

    public static IReadOnlyList<string> Names { get; } =
        [Unknown, "chicken", "pumpkin", "sheep", "reindeer", "Crab", "moose", "robot", "panda", "pizza", "turkey"];

    /// <summary>The avatars for pupils in a school: characters of the game itself.</summary>
    public static IReadOnlyList<string> OfPupils { get; } =
        ["king", "queen", "rook", "bishop", "knight", "pawn", "rabbit", "seller", "crab", "octopus", "jellyfish", "urchin"];

    /// <summary>Picks a random avatar among those that the fewest other profiles have, because children who can't read find theirs by the picture.</summary>
    /// <param name="others">Avatars of the other profiles.</param>
    /// <param name="names">The avatars to choose from; by default <see cref="Names"/>.</param>
    public static string Choose(RandomNumbers random, IEnumerable<string> others, IEnumerable<string>? names = null)
    {
        // Compare pictures: a profile without an avatar is shown with one, too.
        var taken = others.CountBy(other => PictureOf(other)).ToDictionary();
        return random.Pick((names ?? Names).GroupBy(name => taken.GetValueOrDefault(PictureOf(name))).MinBy(alike => alike.Key)!.ToArray());
    }

    /// <summary>
    /// Returns the name of the picture. Without an avatar, or with one from a newer version of the game, that is the astronaut.
    /// </summary>
    public static string PictureOf(string? face, bool isHappy = false) => OfPupils.Contains(face)
        ? $"interface/avatars#{face}"
        : $"interface/faces#{(Names.Contains(face) ? face : Unknown)}{(isHappy ? "-happy" : "")}";
}
