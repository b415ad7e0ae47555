/*
 * Keeps an SVG picture as an XML tree and renders it through Svg.Skia. Load reads the tree from
 * disk; WithMood, Recoloured and WithOutfit each edit a deep copy, so they can be chained and the
 * source keeps its look. Draw turns the tree into a bitmap, and Overflow draws on a widened canvas
 * to measure what lies outside the view box. Puppet parts are found by ids made of the picture's
 * name, a dash and the part, so names and ids must agree.
 */
using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pawnhollow.Gallery;

/// <summary>An SVG picture and its variants in the game: with another mood, in an outfit, recoloured, or a single group.</summary>
internal sealed class Drawing
{
    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";
    /// <summary>
    /// Moods follows this order, and the gallery starts a puppet's row at "calm", so that mood must
    /// stay first.
    /// </summary>
    private static readonly string[] AllMoods = ["calm", "happy", "sad", "afraid", "angry", "check"];

    private readonly XElement root;

    private Drawing(string name, long bytes, XElement root)
    {
        Name = name;
        Bytes = bytes;
        this.root = root;
    }

    public string Name { get; }

    /// <summary>Size of the SVG file; 0 for a part of a file.</summary>
    public long Bytes { get; }

    public SKRect Box
    {
        get
        {
            var box = Numbers(root.Attribute("viewBox")?.Value);
            return box.Length == 4
                ? SKRect.Create(box[0], box[1], box[2], box[3])
                : throw new InvalidDataException($"{Name}.svg: no viewBox");
        }
    }

    /// <summary>Returns true for creatures and people: only they have faces with moods.</summary>
    public bool IsPuppet => Group("calm") != null;

    public IEnumerable<string> Moods => AllMoods.Where(mood => Group(mood) != null);

    /// <summary>Names of the outfits in this file; empty unless it is an outfit file.</summary>
    public IEnumerable<string> Outfits =>
        root.Elements(Svg + "g").Where(group => group.Attribute("data-how") != null).Select(group => Id(group).Split('-')[1]).Distinct();

    public IEnumerable<XElement> Elements => root.DescendantsAndSelf();

    public static Drawing Load(string path) =>
        new(Path.GetFileNameWithoutExtension(path), new FileInfo(path).Length, XElement.Load(path));

    public Drawing WithMood(string mood)
    {
        var copy = Copy();
        // Setting the attribute to null removes it, so the chosen mood shows even if the file
        // hides it. A mood that the picture lacks leaves all its moods hidden.
        foreach (var other in copy.Moods) copy.Group(other)!.SetAttributeValue("display", other == mood ? null : "none");
        return copy;
    }

    public Drawing Recoloured(IReadOnlyDictionary<string, string> colours)
    {
        var copy = Copy();
        // Only a whole attribute value matches, so a colour inside a style attribute stays. Each
        // value is looked up once, so a palette may swap two colours.
        foreach (var attribute in copy.root.Descendants().Attributes())
            if (colours.TryGetValue(attribute.Value, out var colour)) attribute.Value = colour;
        return copy;
    }

    /// <summary>Adds each group of an outfit to the puppet part that its name ends with.</summary>
    public Drawing WithOutfit(Drawing outfitFile, string outfit)
    {
        var copy = Copy();
        // Shapes of the outfit may refer to these definitions by id. LINQ to XML clones elements
        // that already have a parent, so the outfit file's tree stays intact.
        copy.root.AddFirst(outfitFile.root.Elements(Svg + "defs"));
        // For the puppet "fox" and the outfit "cook" this is "fox-cook-", so the group
        // "fox-cook-head" goes to the part "fox-head".
        var start = $"{Name}-{outfit}-";
        foreach (var group in outfitFile.root.Elements(Svg + "g").Where(group => Id(group).StartsWith(start, StringComparison.Ordinal)))
        {
            var part = copy.Group(Id(group)[start.Length..])
                ?? throw new InvalidDataException($"{outfitFile.Name}.svg: {Id(group)} fits no part of {Name}.svg");
            var how = group.Attribute("data-how")?.Value;
            // SVG paints later elements on top: "under" puts the shapes behind the part's own,
            // other values in front. "instead" first empties the part, which keeps its id and
            // other attributes, and then goes on to Add.
            if (how == "instead") part.RemoveNodes();
            if (how == "under") part.AddFirst(group.Elements());
            else part.Add(group.Elements());
        }

        return copy;
    }

    /// <summary>Returns the groups that are pictures of their own, such as controls.</summary>
    public IEnumerable<Drawing> Parts()
    {
        foreach (var group in root.Descendants(Svg + "g").Where(group => group.Attribute("data-canvas") != null))
        {
            // A canvas of "80 40" gives the view box "0 0 80 40". Transforms of enclosing groups
            // are not carried over.
            var part = new XElement(Svg + "svg", root.Attributes().Where(attribute => attribute.IsNamespaceDeclaration),
                new XAttribute("viewBox", "0 0 " + group.Attribute("data-canvas")!.Value), root.Elements(Svg + "defs"), group);
            yield return new Drawing(Id(group), 0, part);
        }
    }

    /// <summary>Returns how far the picture extends beyond its view box, in its own units. The game cuts that part off.</summary>
    public float Overflow()
    {
        const int Margin = 12;
        var box = Box;
        var copy = Copy();
        // At zoom 1 a pixel is one unit, and the old box now starts at pixel (12, 12) whatever its
        // origin. Anything beyond the margin is not measured.
        copy.SetBox(SKRect.Inflate(box, Margin, Margin));
        using var image = copy.Draw(1);
        using var pixels = image.PeekPixels();
        var inside = SKRect.Create(Margin, Margin, box.Width, box.Height);
        float farthest = 0;
        for (var y = 0; y < image.Height; y++)
            for (var x = 0; x < image.Width; x++)
            {
                if (pixels.GetPixelColor(x, y).Alpha < 40) continue;
                // Pixels inside give negative distances. With a width of 100, columns 11 and 112
                // just outside give 0, and columns 10 and 113 give 1, so an overhang of one pixel
                // is not reported.
                var across = Math.Max(inside.Left - x - 1, x - inside.Right);
                var down = Math.Max(inside.Top - y - 1, y - inside.Bottom);
                farthest = Math.Max(farthest, Math.Max(across, down));
            }

        return farthest;
    }

    public SKImage Draw(float zoom, SKColorFilter? filter = null)
    {
        var box = Box;
        // Written to this drawing's own tree on each call, so the size follows the current view
        // box and not the file's width and height.
        root.SetAttributeValue("width", box.Width);
        root.SetAttributeValue("height", box.Height);
        using var svg = new SKSvg();
        var picture = svg.FromSvg(root.ToString(SaveOptions.DisableFormatting))
            ?? throw new InvalidDataException($"{Name}.svg: cannot be drawn");
        var size = new SKImageInfo(
            (int)Math.Ceiling(box.Width * zoom), (int)Math.Ceiling(box.Height * zoom), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(size);
        surface.Canvas.Scale(zoom);
        using var paint = new SKPaint { ColorFilter = filter };
        surface.Canvas.DrawPicture(picture, paint);
        return surface.Snapshot();
    }

    private static string Id(XElement element) => element.Attribute("id")?.Value ?? "";

    /// <summary>
    /// Missing text gives an empty array, which Box then rejects.
    /// </summary>
    private static float[] Numbers(string? text) =>
        (text ?? "").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();

    private XElement? Group(string part) => root.Descendants(Svg + "g").FirstOrDefault(group => Id(group) == $"{Name}-{part}");

    private Drawing Copy() => new(Name, Bytes, new XElement(root));

    private void SetBox(SKRect box) =>
        root.SetAttributeValue("viewBox", string.Create(CultureInfo.InvariantCulture, $"{box.Left} {box.Top} {box.Width} {box.Height}"));
}
