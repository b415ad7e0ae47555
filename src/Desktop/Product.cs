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

    public static readonly Product School = new("Pawnhollow School", nameof(Login), SchoolProduct.Install);

    public static readonly Product Family = new("Pawnhollow Family", nameof(FamilyIntro), FamilyProduct.Install);

    /// <summary>The one for which this program was handed out, so that a double click starts it.</summary>
    public static Product OfThisProgram => (AppContext.GetData("Pawnhollow.Product") as string)?.ToLowerInvariant() switch
    {
        "school" => School,
        "family" => Family,
        _ => Alone,
    };
}
