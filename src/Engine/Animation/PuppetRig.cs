using System.Numerics;
using System.Xml.Linq;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A puppet's drawing split into parts, one picture for each named group, in the colours of one side and one outfit. Shared by all puppets
/// that look the same.
/// </summary>
internal sealed class PuppetRig
{
    /// <summary>Scale of characters in the world, because they are drawn larger than they appear.</summary>
    internal const float CharacterSize = 0.45f;

    private readonly List<PuppetPart> parts = [];
    private readonly Dictionary<string, int[]> byName;
    private readonly HashSet<string> moods;

    /// <param name="appearance">The drawing's name, with colours and outfit.</param>
    /// <param name="drawing">Root element of the drawing.</param>
    /// <param name="outfit">Root element of the file with the outfits, if one is worn.</param>
    /// <param name="pictures">Returns the picture of a group.</param>
    public PuppetRig(PuppetAppearance appearance, XElement drawing, XElement? outfit, Func<string, Picture> pictures)
    {
        Appearance = appearance;
        var clothes = new OutfitLayers(appearance, outfit, pictures);
        Roots = [.. Groups(drawing).Select(group => Read(group, clothes, pictures))];
        moods = [.. parts.Where(part => part.IsMood).Select(part => part.Name)];
        byName = parts.SelectMany(part => Names(part).Select(name => (name, part.Index))).GroupBy(pair => pair.name, pair => pair.Index)
            .ToDictionary(same => same.Key, same => same.ToArray());

        var box = SvgFile.NumbersOf(drawing, "viewBox") ?? throw new FormatException("The drawing has no viewBox.");
        var sheet = SKRect.Create(box[0], box[1], box[2], box[3]);
        Reach = SKRect.Inflate(sheet, sheet.Width / 2, sheet.Height / 2);
        // Objects are drawn around the origin, which is their foot point. Characters are drawn larger, and the pin of "all" marks their
        // feet.
        var isThing = sheet is { Left: < 0, Top: < 0, Right: > 0, Bottom: > 0 };
        if (isThing || Find("all")?.Pin is not { } feet) return;
        Feet = feet;
        Size = CharacterSize;
    }

    public PuppetAppearance Appearance { get; }

    public IReadOnlyList<PuppetPart> Roots { get; }

    public IReadOnlyList<PuppetPart> Parts => parts;

    /// <summary>Bounds of all poses, including jumps.</summary>
    public SKRect Reach { get; }

    /// <summary>The point of the drawing that is placed on the ground.</summary>
    public Vector2 Feet { get; }

    /// <summary>Scale from the drawing to the world.</summary>
    public float Size { get; } = 1;

    public bool HasMood(string mood) => moods.Contains(mood);

    public PuppetPart? Find(string name) => parts.Find(part => part.Name == name);

    /// <summary>Returns the parts for a name in a clip: "eyes" means those of every facial expression.</summary>
    public ReadOnlySpan<int> IndexesOf(string name) => byName.GetValueOrDefault(name);

    /// <summary>Frees cached pixels that were not drawn since <paramref name="frame"/>.</summary>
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
        var name = id.StartsWith(Appearance.Kind + "-", StringComparison.Ordinal) ? id[(Appearance.Kind.Length + 1)..] : id;
        var joints = Groups(group).ToArray();
        var isMood = Moods.All.Contains(name);
        var part = new PuppetPart(name, parts.Count, SvgFile.NumbersOf(group, "data-pivot") is [var x, var y] ? new Vector2(x, y) : null)
        {
            IsMood = isMood,
            StartsHidden = !isMood && group.Attribute("display")?.Value == "none",
            Pictures = joints.Length > 0 ? [] : clothes.Dress(name, pictures($"{Appearance.Drawing}#{id}")),
        };
        parts.Add(part);
        foreach (var joint in joints) part.Children.Add(Read(joint, clothes, pictures));
        return part;
    }
}
