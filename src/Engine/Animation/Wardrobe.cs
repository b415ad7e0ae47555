using System.Xml.Linq;

namespace Pawnhollow.Engine;

/// <summary>What an outfit puts in place of the parts of a figure, over them or under them.</summary>
internal sealed class Wardrobe
{
    private readonly ILookup<string, (string How, Picture Picture)> clothes;

    public Wardrobe(FigureLook look, XElement? file, Func<string, Picture> pictures)
    {
        var start = $"{look.Kind}-{look.Outfit}-";
        clothes = (look.Outfit is null || file is null ? [] : file.Descendants(file.Name.Namespace + "g"))
            .Select(group => (Id: group.Attribute("id")?.Value, How: group.Attribute("data-how")?.Value))
            .Where(group => group.Id?.StartsWith(start, StringComparison.Ordinal) == true)
            .ToLookup(group => group.Id![start.Length..], group => (group.How ?? "", pictures($"{FileFor(look.Kind)}#{group.Id}")));
        if (look.Outfit is not null && clothes.Count == 0)
            throw new FormatException($"There is no outfit \"{look.Outfit}\" for the puppet \"{look.Kind}\" in {FileFor(look.Kind)}.svg.");
    }

    /// <summary>The drawing with all outfits of a kind of puppet.</summary>
    public static string FileFor(string kind) => $"outfits/outfit-{kind}";

    /// <summary>The pictures of a part from back to front: what is held, what is worn, what lies over it.</summary>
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
