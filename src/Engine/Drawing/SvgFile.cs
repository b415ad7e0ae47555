using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pawnhollow.Engine;

/// <summary>One SVG file, read once for all pictures that are taken from it.</summary>
internal sealed partial class SvgFile
{
    /// <summary>No drawing reaches farther from its origin; what lies beyond would be cut off.</summary>
    private const float Reach = 4096;

    private readonly XElement root;
    private readonly Dictionary<string, XElement> named;

    public SvgFile(string path)
    {
        root = XDocument.Load(path).Root!;
        named = root.Descendants().Where(element => element.Attribute("id") is not null)
            .GroupBy(element => element.Attribute("id")!.Value).ToDictionary(same => same.Key, same => same.First());
    }

    public bool Has(string group) => named.TryGetValue(group, out var element) && element.Name.LocalName == "g";

    /// <summary>What a group, or the whole drawing, says that it covers; null when only its shapes can tell.</summary>
    public SKRect? Bounds(string? group) => group is null
        ? Numbers(null, "viewBox") is [var x, var y, var width, var height] ? SKRect.Create(x, y, width, height) : null
        : Numbers(group, "data-canvas") is [var right, var bottom] ? new SKRect(0, 0, right, bottom)
        : Numbers(group, "data-reach") is [var left, var top, var wide, var high] ? SKRect.Create(left, top, wide, high) : null;

    /// <summary>Numbers that the drawing tells about a group, such as "data-pivot"; null when it does not.</summary>
    public float[]? Numbers(string? group, string attribute) => NumbersOf(group is null ? root : named[group], attribute);

    /// <inheritdoc cref="Numbers"/>
    public static float[]? NumbersOf(XElement element, string attribute) => element.Attribute(attribute)?.Value
        .Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(word => float.Parse(word, CultureInfo.InvariantCulture)).ToArray();

    /// <summary>The shapes of one group, or of the whole drawing, in their own units.</summary>
    public SKPicture Shapes(string? group, Palette? palette)
    {
        var content = group is null
            ? root.Elements()
            : [.. Needed(named[group]).Select(name => new XElement(root.Name.Namespace + "defs", named[name])), Inherit(named[group])];
        var drawing = new XElement(root.Name,
            root.Attributes().Where(attribute => attribute.IsNamespaceDeclaration),
            new XAttribute("width", 2 * Reach), new XAttribute("height", 2 * Reach),
            new XAttribute("viewBox", FormattableString.Invariant($"{-Reach} {-Reach} {2 * Reach} {2 * Reach}")),
            content);
        var text = drawing.ToString(SaveOptions.DisableFormatting);
        using var svg = new SKSvg();
        var shapes = svg.FromSvg(palette?.Apply(text) ?? text) ?? throw new FormatException("There is nothing in it that can be drawn.");
        // Recorded once more, around the origin of the drawing; this also finds out how far the shapes reach.
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SKRect(-Reach, -Reach, Reach, Reach), true);
        canvas.Translate(-Reach, -Reach);
        shapes.Playback(canvas);
        return recorder.EndRecording();
    }

    /// <summary>
    /// A group without the place that it has on its sheet, seen even if it starts unseen, but with all that it takes over from
    /// the groups around it.
    /// </summary>
    private static XElement Inherit(XElement group)
    {
        var content = new XElement(group.Name, group.Attributes().Where(attribute => !IsPlace(attribute)), group.Nodes());
        for (var above = group.Parent; above is { Name.LocalName: "g" }; above = above.Parent)
        {
            content = new XElement(above.Name, above.Attributes().Where(attribute => !IsPlace(attribute)), content);
        }
        return content;
    }

    private static bool IsPlace(XAttribute attribute) => attribute.Name.LocalName is "transform" or "display" or "id";

    /// <summary>The gradients and the like that a group uses, also by way of others.</summary>
    private HashSet<string> Needed(XElement element)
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
