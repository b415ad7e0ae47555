using Pawnhollow.Content;
using Pawnhollow.Family;
using Pawnhollow.School;

namespace Pawnhollow.Desktop;

/// <summary>
/// A variant in which the game ships. All share the same projects; each adds its own parts and has its own folder for profiles and saves.
/// </summary>
/// <param name="Folder">Name of its data folder, inside the system's folder for application data.</param>
/// <param name="FirstScene">Name of the scene to start with.</param>
/// <param name="Installers">Installers that add to the services of the game or replace them.</param>
internal sealed record Product(string Folder, string FirstScene, params IReadOnlyList<Action<Game>> Installers)
{
    public static readonly Product Standalone = new("Pawnhollow", nameof(Title));

    public static readonly Product School = new("Pawnhollow School", nameof(Login), SchoolProduct.Install)
    {
        Scenes = SchoolProduct.Scenes,
    };

    public static readonly Product Family = new("Pawnhollow Family", nameof(FamilyIntro), FamilyProduct.Install)
    {
        Scenes = FamilyProduct.Scenes,
    };

    /// <summary>The product for which this program was published, so that a double click starts it.</summary>
    public static Product OfThisProgram => (AppContext.GetData("Pawnhollow.Product") as string)?.ToLowerInvariant() switch
    {
        "school" => School,
        "family" => Family,
        _ => Standalone,
    };

    /// <summary>Scenes that only this product has.</summary>
    public IReadOnlyList<string> Scenes { get; private init; } = [];

    /// <summary>Returns the product that alone has this scene. Null if there is none.</summary>
    public static Product? Of(string scene) => new[] { School, Family }.FirstOrDefault(product => product.Scenes.Contains(scene));
}
