using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pawnhollow.Engine;

/// <summary>One SVG file, parsed once for all pictures that are taken from it.</summary>
internal sealed partial class SvgFile
{
    /// <summary>
    /// Maximum distance of a shape from the origin. The SVG parser needs the size of the page in advance, and cuts off what is outside it.
    /// </summary>
    private const float MaxReach = 4096;

    private readonly XElement root;
    private readonly Dictionary<string, XElement> named;

    public SvgFile(string path)
    {
        root = XDocument.Load(path).Root!;
        named = root.Descendants().Where(element => element.Attribute("id") is not null)
            .GroupBy(element => element.Attribute("id")!.Value).ToDictionary(same => same.Key, same => same.First());
    }

    public bool Has(string group) => named.TryGetValue(group, out var element) && element.Name.LocalName == "g";

    /// <summary>
    /// Returns the bounds that the file specifies for a group or for the whole drawing. Null if only the shapes tell them.
    /// </summary>
    public SKRect? Bounds(string? group) => group is null
        ? Numbers(null, "viewBox") is [var x, var y, var width, var height] ? SKRect.Create(x, y, width, height) : null
        : Numbers(group, "data-canvas") is [var right, var bottom] ? new SKRect(0, 0, right, bottom)
        : Numbers(group, "data-reach") is [var left, var top, var wide, var high] ? SKRect.Create(left, top, wide, high) : null;

    /// <summary>Returns the numbers in an attribute of a group, such as "data-pivot"; null if it has none.</summary>
    public float[]? Numbers(string? group, string attribute) => NumbersOf(group is null ? root : named[group], attribute);

    /// <inheritdoc cref="Numbers"/>
    public static float[]? NumbersOf(XElement element, string attribute) => element.Attribute(attribute)?.Value
        .Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(word => float.Parse(word, CultureInfo.InvariantCulture)).ToArray();

    /// <summary>Returns the shapes of a group or of the whole drawing, in their own units.</summary>
    public SKPicture Shapes(string? group, Palette? palette)
    {
        var content = group is null
            ? root.Elements()
            : [.. Definitions(named[group]).Select(name => new XElement(root.Name.Namespace + "defs", named[name])), Inherit(named[group])];
        var drawing = new XElement(root.Name,
            root.Attributes().Where(attribute => attribute.IsNamespaceDeclaration),
            new XAttribute("width", 2 * MaxReach), new XAttribute("height", 2 * MaxReach),
            new XAttribute("viewBox", FormattableString.Invariant($"{-MaxReach} {-MaxReach} {2 * MaxReach} {2 * MaxReach}")),
            content);
        var text = drawing.ToString(SaveOptions.DisableFormatting);
        using var svg = new SKSvg();
        var shapes = svg.FromSvg(palette?.Apply(text) ?? text) ?? throw new FormatException("The drawing has no visible shapes.");
        // Record the shapes again, relative to the origin of the drawing. This also measures their bounds.
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SKRect(-MaxReach, -MaxReach, MaxReach, MaxReach), true);
        canvas.Translate(-MaxReach, -MaxReach);
        shapes.Playback(canvas);
        return recorder.EndRecording();
    }

    /// <summary>
    /// Returns a group with everything that it inherits from the groups around it. Removes its position on the sheet, and shows it even if
    /// it is hidden there.
    /// </summary>
    private static XElement Inherit(XElement group)
    {
        var content = new XElement(group.Name, group.Attributes().Where(attribute => !IsIgnored(attribute)), group.Nodes());
        for (var above = group.Parent; above is { Name.LocalName: "g" }; above = above.Parent)
        {
            content = new XElement(above.Name, above.Attributes().Where(attribute => !IsIgnored(attribute)), content);
        }
        return content;
    }

    private static bool IsIgnored(XAttribute attribute) => attribute.Name.LocalName is "transform" or "display" or "id";

    /// <summary>Finds the names of all definitions that a group uses, such as gradients, directly or through other definitions.</summary>
    private HashSet<string> Definitions(XElement element)
    {
        var found = new HashSet<string>();
        var open = new Stack<XElement>([element]);
        while (open.TryPop(out var next))
        {
            foreach (var attribute in next.DescendantsAndSelf().SelectMany(one => one.Attributes()))
            {
                var text = attribute.Name.LocalName == "href" ? $"url({attribute.Value})" : attribute.Value;
                foreach (Match match in Reference().Matches(text))
                {
                    var name = match.Groups[1].Value;
                    if (named.TryGetValue(name, out var used) && found.Add(name)) open.Push(used);
                }
            }
        }
        return found;
    }

    [GeneratedRegex(@"url\(['""]?#([^)'""]+)['""]?\)")]
    private static partial Regex Reference();
}
