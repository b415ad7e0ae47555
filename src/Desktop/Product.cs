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
    public static readonly Product Alone = new("Pawnhollow", nameof(Title));

    public static readonly Product School = new("Pawnhollow School", nameof(Login), SchoolProduct.Install)
    {
        Scenes = [nameof(Login), nameof(MainMenu)],
    };

    public static readonly Product Family = new("Pawnhollow Family", nameof(FamilyIntro), FamilyProduct.Install)
    {
        Scenes = [nameof(FamilyIntro), nameof(WhoPlays), nameof(IslandsOverview), nameof(Launchpad), nameof(AppsHub), nameof(FamilySettings)],
    };

    /// <summary>The one for which this program was handed out, so that a double click starts it.</summary>
    public static Product OfThisProgram => (AppContext.GetData("Pawnhollow.Product") as string)?.ToLowerInvariant() switch
    {
        "school" => School,
        "family" => Family,
        _ => Alone,
    };

    /// <summary>Those that no other product has.</summary>
    public IReadOnlyList<string> Scenes { get; private init; } = [];

    /// <summary>The only one in which a scene can be seen. Null when it is in all of them.</summary>
    public static Product? Of(string scene) => new[] { School, Family }.FirstOrDefault(product => product.Scenes.Contains(scene));
}
