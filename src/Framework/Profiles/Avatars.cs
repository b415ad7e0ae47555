namespace Pawnhollow.Framework;

/// <summary>The faces from which children choose theirs. Their names are stored and sent, so they never change.</summary>
public static class Avatars
{
    private const string Unknown = "astronaut";

    public static IReadOnlyList<string> Names { get; } =
        [Unknown, "chicken", "pumpkin", "sheep", "reindeer", "Crab", "moose", "robot", "panda", "pizza", "turkey"];

    /// <summary>Those of schools: the people and the creatures of the game itself.</summary>
    public static IReadOnlyList<string> OfPupils { get; } =
        ["king", "queen", "rook", "bishop", "knight", "pawn", "rabbit", "seller", "crab", "octopus", "jellyfish", "urchin"];

    /// <summary>One by chance that none of the others has, as long as there is one.</summary>
    public static string Choose(RandomNumbers random, IEnumerable<string> others)
    {
        string[] free = [.. Names.Except(others)];
        return random.Pick(free.Length > 0 ? free : Names);
    }

    /// <summary>The name of its picture. A child who has none, or one of a newer game, is an astronaut.</summary>
    public static string PictureOf(string? face, bool isHappy = false) => OfPupils.Contains(face)
        ? $"interface/avatars#{face}"
        : $"interface/faces#{(Names.Contains(face) ? face : Unknown)}{(isHappy ? "-happy" : "")}";
}
