using System.Numerics;
using System.Xml.Linq;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// The drawing of a puppet, taken apart: one picture for each named group, in one side's colours and one outfit. All puppets
/// that look the same share it.
/// </summary>
internal sealed class PuppetRig
{
    /// <summary>Characters are drawn this much larger than they stand on a board.</summary>
    internal const float CharacterSize = 0.45f;

    private readonly List<PuppetPart> parts = [];
    private readonly Dictionary<string, int[]> byName;
    private readonly HashSet<string> moods;

    /// <param name="appearance">Which drawing, in which colours and outfit.</param>
    /// <param name="drawing">The file of the drawing.</param>
    /// <param name="outfit">The file with the outfits for it.</param>
    /// <param name="pictures">Where to get the picture of a group.</param>
    public PuppetRig(PuppetAppearance appearance, XElement drawing, XElement? outfit, Func<string, Picture> pictures)
    {
        Look = appearance;
        var clothes = new OutfitLayers(appearance, outfit, pictures);
        Roots = [.. Groups(drawing).Select(group => Read(group, clothes, pictures))];
        moods = [.. parts.Where(part => part.IsMood).Select(part => part.Name)];
        byName = parts.SelectMany(part => Names(part).Select(name => (name, part.Index))).GroupBy(pair => pair.name, pair => pair.Index)
            .ToDictionary(same => same.Key, same => same.ToArray());

        var box = SvgFile.NumbersOf(drawing, "viewBox") ?? throw new FormatException("The drawing has no viewBox.");
        var sheet = SKRect.Create(box[0], box[1], box[2], box[3]);
        Reach = SKRect.Inflate(sheet, sheet.Width / 2, sheet.Height / 2);
        // Things are drawn around their foot point, characters on a sheet of their own, larger and with their feet on a pin.
        var isThing = sheet is { Left: < 0, Top: < 0, Right: > 0, Bottom: > 0 };
        if (isThing || Find("all")?.Pin is not { } feet) return;
        Feet = feet;
        Size = CharacterSize;
    }

    public PuppetAppearance Look { get; }

    public IReadOnlyList<PuppetPart> Roots { get; }

    /// <summary>All parts, from back to front.</summary>
    public IReadOnlyList<PuppetPart> Parts => parts;

    /// <summary>How far its parts may come, also in a jump.</summary>
    public SKRect Reach { get; }

    /// <summary>The point with which it stands on the ground.</summary>
    public Vector2 Feet { get; }

    /// <summary>How large it stands in the world, against the drawing.</summary>
    public float Size { get; } = 1;

    public bool HasMood(string mood) => moods.Contains(mood);

    public PuppetPart? Find(string name) => parts.Find(part => part.Name == name);

    /// <summary>The parts that a clip means by a name: "eyes" are those of every face.</summary>
    public ReadOnlySpan<int> IndexesOf(string name) => byName.GetValueOrDefault(name);

    /// <summary>Frees the pixels that were not drawn since that frame.</summary>
    public void Sweep(long frame)
    {
        foreach (var part in parts) part.Sweep(frame);
    }

    private static IEnumerable<XElement> Groups(XElement element) =>
        element.Elements(element.Name.Namespace + "g").Where(group => group.Attribute("id") is not null);

    private static IEnumerable<string> Names(PuppetPart part)
    {
        yield return part.Name;
        var mood = Moods.All.FirstOrDefault(mood => part.Name.StartsWith(mood + "-", StringComparison.Ordinal));
        if (mood is not null) yield return part.Name[(mood.Length + 1)..];
    }

    private PuppetPart Read(XElement group, OutfitLayers clothes, Func<string, Picture> pictures)
    {
        var id = group.Attribute("id")!.Value;
        var name = id.StartsWith(Look.Kind + "-", StringComparison.Ordinal) ? id[(Look.Kind.Length + 1)..] : id;
        var joints = Groups(group).ToArray();
        var isMood = Moods.All.Contains(name);
        var part = new PuppetPart(name, parts.Count, SvgFile.NumbersOf(group, "data-pivot") is [var x, var y] ? new Vector2(x, y) : null)
        {
            IsMood = isMood,
            StartsHidden = !isMood && group.Attribute("display")?.Value == "none",
            Pictures = joints.Length > 0 ? [] : clothes.Dress(name, pictures($"{Look.Drawing}#{id}")),
        };
        parts.Add(part);
        foreach (var joint in joints) part.Children.Add(Read(joint, clothes, pictures));
        return part;
    }
}
