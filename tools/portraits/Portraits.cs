using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Pawnhollow.Portraits;

/// <summary>
/// Updates the copies of puppets on cards, badges and the window icon, after a puppet was redrawn. A group with data-portrait="pieces/king"
/// contains the shapes of the king, without the parts in data-without.
/// </summary>
internal static partial class Portraits
{
    /// <summary>Returns the SVG text with all portraits updated to the current puppets.</summary>
    public static string Refresh(string drawing, string art)
    {
        var root = XElement.Parse(drawing, LoadOptions.PreserveWhitespace);
        var frames = root.Descendants().Where(element => element.Attribute("data-portrait") != null).ToList();
        if (frames.Count == 0) return drawing;
        foreach (var frame in frames)
        {
            var puppet = XElement.Load(Path.Combine(art, frame.Attribute("data-portrait")!.Value + ".svg"));
            frame.ReplaceNodes(Shapes(puppet, (frame.Attribute("data-without")?.Value ?? "").Split(' ')));
        }

        return root.ToString(SaveOptions.DisableFormatting).Replace(" />", "/>") + "\n";
    }

    private static IEnumerable<XNode> Shapes(XElement puppet, string[] without)
    {
        var hidden = puppet.Descendants().Where(element => element.Attribute("display")?.Value == "none"
            || element.Attribute("id") is { } id && without.Append("shadow")
                .Any(part => id.Value.EndsWith("-" + part, StringComparison.Ordinal)));
        foreach (var element in hidden.ToList()) element.Remove();

        var colours = puppet.Elements().Single(element => element.Name.LocalName == "defs");
        colours.Remove();
        foreach (var group in puppet.Descendants().Where(element => element.Name.LocalName == "g").ToList())
        {
            group.Attribute("id")?.Remove();
            group.Attribute("data-pivot")?.Remove();
            if (!group.HasAttributes) group.ReplaceWith(group.Nodes());
        }

        var used = puppet.Descendants().Attributes().SelectMany(attribute => Reference().Matches(attribute.Value))
            .Select(match => match.Groups[1].Value);
        colours.Elements().Where(colour => !used.Contains(colour.Attribute("id")?.Value)).Remove();
        return puppet.Elements().Prepend(colours);
    }

    [GeneratedRegex(@"url\(#([^)]+)\)")]
    private static partial Regex Reference();
}
