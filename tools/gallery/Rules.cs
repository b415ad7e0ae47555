/*
 * Reports each breach of the drawing rules in one drawing as a readable message. FindViolations
 * checks the size of puppets, then the element names, then gathers the attributes into one list
 * that the remaining checks share. IsGrey and the two generated patterns decide what counts as a
 * grey and as a reference. The messages come from an iterator, so a check runs only when the
 * caller enumerates that far.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Pawnhollow.Gallery;

/// <summary>
/// Checks the drawing rules: file size, forbidden elements and attributes, grey colours, duplicate IDs and broken references.
/// </summary>
internal static partial class Rules
{
    public const long CharacterLimit = 15 * 1024;
    public const long ArtLimit = 4 * 1024 * 1024;

    private static readonly string[] Forbidden = ["text", "tspan", "image", "filter", "mask", "style", "foreignObject", "script"];

    public static IEnumerable<string> FindViolations(Drawing drawing)
    {
        if (drawing.IsPuppet && drawing.Bytes > CharacterLimit)
            yield return $"{drawing.Bytes / 1024.0:0.0} KB, a character has at most {CharacterLimit / 1024}";
        // Intersect returns distinct names, so ten text elements give one message. LocalName
        // ignores the namespace, so a prefixed element is found too.
        foreach (var name in drawing.Elements.Select(element => element.Name.LocalName).Intersect(Forbidden))
            yield return $"holds <{name}>";
        var attributes = drawing.Elements.Attributes().ToList();
        foreach (var name in attributes.Select(attribute => attribute.Name.LocalName).Intersect(["class", "style"]))
            yield return $"uses {name}=";
        foreach (var link in attributes.Where(attribute => attribute.Name.LocalName == "href" && !attribute.Value.StartsWith('#')))
            yield return $"refers to {link.Value} in another file";
        foreach (var colour in attributes.Select(attribute => attribute.Value).Distinct().Where(IsGrey))
            yield return $"grey or black: {colour}";
        // Comparing the whole name with "id" leaves out attributes in a namespace, unlike the href
        // check, which also catches xlink:href.
        var twins = attributes.Where(attribute => attribute.Name == "id").GroupBy(attribute => attribute.Value)
            .Where(group => group.Count() > 1);
        foreach (var twin in twins) yield return $"two elements are named {twin.Key}";
        var ids = attributes.Where(attribute => attribute.Name == "id").Select(attribute => attribute.Value).ToHashSet();
        var references = attributes.SelectMany(attribute => Reference().Matches(attribute.Value)).Select(match => match.Groups[1].Value);
        foreach (var missing in references.Distinct())
        {
            if (!ids.Contains(missing)) yield return $"refers to {missing}, which is not there";
        }
    }

    private static bool IsGrey(string value)
    {
        // Values such as "none" leave here, because the substrings below need two hexadecimal
        // digits per channel.
        if (!Colour().IsMatch(value)) return false;
        var parts = Enumerable.Range(0, 3).Select(part => Convert.ToInt32(value.Substring(1 + 2 * part, 2), 16)).ToList();
        // #5a5c60 is 90, 92, 96: a spread of 6 and a maximum of 96, so it is grey. #f0f0f0 has no
        // spread, but 240 is light enough to pass.
        return parts.Max() - parts.Min() < 8 && parts.Max() < 200;
    }

    [GeneratedRegex("^#[0-9a-f]{6}$")]
    private static partial Regex Colour();

    [GeneratedRegex(@"url\(#([^)]+)\)")]
    private static partial Regex Reference();
}
