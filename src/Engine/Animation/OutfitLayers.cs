using System.Xml.Linq;

namespace Pawnhollow.Engine;

/// <summary>Pictures of an outfit that replace the parts of a puppet or are drawn over or under them.</summary>
internal sealed class OutfitLayers
{
    private readonly ILookup<string, (string How, Picture Picture)> clothes;

    public OutfitLayers(PuppetAppearance appearance, XElement? file, Func<string, Picture> pictures)
    {
        var start = $"{appearance.Kind}-{appearance.Outfit}-";
        clothes = (appearance.Outfit is null || file is null ? [] : file.Descendants(file.Name.Namespace + "g"))
            .Select(group => (Id: group.Attribute("id")?.Value, How: group.Attribute("data-how")?.Value))
            .Where(group => group.Id?.StartsWith(start, StringComparison.Ordinal) == true)
            .ToLookup(group => group.Id![start.Length..], group => (group.How ?? "", pictures($"{FileFor(appearance.Kind)}#{group.Id}")));
        if (appearance.Outfit is not null && clothes.Count == 0)
            throw new FormatException($"There is no outfit \"{appearance.Outfit}\" for the puppet \"{appearance.Kind}\" in {FileFor(appearance.Kind)}.svg.");
    }

    /// <summary>Returns the name of the drawing with all outfits of a kind of puppet.</summary>
    public static string FileFor(string kind) => $"outfits/outfit-{kind}";

    /// <summary>Returns the pictures of a part with its outfit, from back to front.</summary>
    public IReadOnlyList<Picture> Dress(string part, Picture bare)
    {
        var worn = clothes[part].ToArray();
        var instead = worn.Where(cloth => cloth.How == "instead").Select(cloth => cloth.Picture).ToArray();
        return
        [
            .. worn.Where(cloth => cloth.How == "under").Select(cloth => cloth.Picture),
            .. instead.Length > 0 ? instead : [bare],
            .. worn.Where(cloth => cloth.How == "over").Select(cloth => cloth.Picture),
        ];
    }
}
