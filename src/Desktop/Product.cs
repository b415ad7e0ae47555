using Pawnhollow.Content;
using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.School;

namespace Pawnhollow.Desktop;

/// <summary>
/// A form in which the game ships. All are made of the same rooms; each adds its own parts and keeps its children in a folder of its own.
/// </summary>
/// <param name="Folder">Where its saves lie, in the system's place for the data of programs.</param>
/// <param name="FirstScene">What one sees first.</param>
/// <param name="Parts">What it has beside the game, or in the place of something that the game alone has.</param>
internal sealed record Product(string Folder, string FirstScene, params IReadOnlyList<Action<Game>> Parts)
{
    /// <summary>By the word that starts it. Without one the game is alone.</summary>
    private static readonly Dictionary<string, Product> Named = new()
    {
        ["--school"] = new("Pawnhollow School", nameof(Login), SchoolProduct.Install),
        ["--family"] = new("Pawnhollow Family", nameof(FamilyIntro), FamilyProduct.Install),
    };

    private static readonly Product Alone = new("Pawnhollow", nameof(Title));

    /// <summary>Takes its word out of the arguments.</summary>
    public static Product Take(List<string> arguments) =>
        Named.Where(named => arguments.RemoveAll(argument => argument == named.Key) > 0).Select(named => named.Value).FirstOrDefault(Alone);
}
