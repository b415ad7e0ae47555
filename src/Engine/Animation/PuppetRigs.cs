using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Pawnhollow.Engine;

/// <summary>Loads and caches the drawings of puppets and their animation clips.</summary>
public sealed class PuppetRigs
{
    private readonly Game game;
    private readonly string folder;
    private readonly Dictionary<PuppetAppearance, PuppetRig> rigs = [];
    private readonly HashSet<(string?, string)> missingClips = [];
    private readonly ConcurrentDictionary<string, Lazy<ClipLibrary?>> libraries = new();
    private int lastNumber;

    internal PuppetRigs(Game game)
    {
        this.game = game;
        folder = Path.Combine(game.Settings.AssetsFolder, "art");
    }

    /// <summary>Clip files that puppets of all folders can use, after the one in their own folder.</summary>
    public IReadOnlyList<string> SharedClips { get; set; } = [];

    /// <summary>
    /// Preloads drawings in the background, so that a puppet's first appearance causes no delay. Names are like "pieces/king" and
    /// "pieces/king@night". Missing or damaged files are only logged at first use.
    /// </summary>
    public Task Load(IEnumerable<string> names) =>
        game.RunInBackground(() => game.Display.Pictures.ReadShapes([.. names.AsParallel().SelectMany(PartsOf)]));

    /// <summary>
    /// Returns a clip adapted to this puppet, from the library of its folder or else a shared one. Null if there is none.
    /// </summary>
    internal Clip? FindClip(string name, PuppetAppearance appearance)
    {
        var known = LibrariesFor(appearance).ToArray();
        var kindLibrary = known.FirstOrDefault(library => library.Knows(appearance.Kind));
        try
        {
            return known.Select(library => library.Find(name, appearance.Kind, kindLibrary)).FirstOrDefault(clip => clip is not null);
        }
        catch (FormatException exception)
        {
            game.Log.Error(exception.Message);
            return null;
        }
    }

    /// <summary>
    /// Returns a number for a new puppet. Puppets repaint in turns by their numbers, to distribute the work over several frames.
    /// </summary>
    internal int NextNumber() => ++lastNumber;

    /// <summary>Returns true on the first request for a missing clip, so that it is logged only once.</summary>
    internal bool AddMissingClip(string? drawing, string clip) => missingClips.Add((drawing, clip));

    internal bool LooksLeft(PuppetAppearance appearance) => LibrariesFor(appearance).Any(library => library.LooksLeft(appearance.Kind));

    /// <summary>
    /// Returns a puppet's drawing. Logs missing or damaged files and returns the drawing without its outfit or a visible placeholder.
    /// </summary>
    internal PuppetRig Get(PuppetAppearance appearance)
    {
        if (rigs.TryGetValue(appearance, out var known)) return known;
        return rigs[appearance] = Make(appearance) ?? (appearance.Outfit is not null ? Get(appearance with { Outfit = null }) : StandIn(appearance));
    }

    /// <summary>Frees cached pixels that were not drawn since <paramref name="frame"/>, including those of destroyed puppets.</summary>
    internal void Sweep(long frame)
    {
        foreach (var puppetRig in rigs.Values) puppetRig.Sweep(frame);
    }

    private PuppetRig? Make(PuppetAppearance appearance)
    {
        try
        {
            var drawing = ReadDrawing(appearance.Drawing);
            if (drawing is null) return null;
            return new PuppetRig(appearance, drawing, appearance.Outfit is null ? null : ReadDrawing(OutfitLayers.FileFor(appearance.Kind)), PictureOf);
        }
        catch (Exception exception)
        {
            game.Log.Error(exception, $"Reading the puppet {PathOf(appearance.Drawing)} failed");
            return null;
        }

        Picture PictureOf(string group) => game.Content.Get<Picture>(appearance.InColours(group));
    }

    /// <summary>Returns a rig with a single part that shows the placeholder for missing pictures.</summary>
    private PuppetRig StandIn(PuppetAppearance appearance)
    {
        var drawing = XElement.Parse($"<svg viewBox=\"-40 -40 80 80\"><g id=\"{appearance.Kind}-all\" data-pivot=\"0 0\"/></svg>");
        return new PuppetRig(appearance, drawing, null, _ => game.Content.Get<Picture>(appearance.Drawing + "#all"));
    }

    private string[] PartsOf(string name)
    {
        var (drawing, colours) = name.Split('@') is [var before, var after] ? (before, "@" + after) : (name, "");
        try
        {
            return [.. (ReadDrawing(drawing)?.Descendants() ?? [])
                .Where(element => element.Name.LocalName == "g" && element.Attribute("id") is not null)
                .Where(group => group.Elements().All(element => element.Attribute("id") is null))
                .Select(group => $"{drawing}#{group.Attribute("id")!.Value}{colours}")];
        }
        catch (Exception exception) when (exception is XmlException or IOException)
        {
            return [];
        }
    }

    private IEnumerable<ClipLibrary> LibrariesFor(PuppetAppearance appearance)
    {
        for (var place = appearance.Drawing; place.LastIndexOf('/') is > 0 and var end;)
        {
            place = place[..end];
            if (!SharedClips.Contains(place + "/clips") && FindLibrary(place + "/clips") is { } own) yield return own;
        }
        foreach (var name in SharedClips)
        {
            if (FindLibrary(name) is { } shared) yield return shared;
        }
    }

    private ClipLibrary? FindLibrary(string name) => libraries.GetOrAdd(name, _ => new Lazy<ClipLibrary?>(() =>
    {
        var path = Path.Combine(folder, name + ".json");
        try
        {
            return File.Exists(path) ? new ClipLibrary(path, File.ReadAllBytes(path)) : null;
        }
        catch (Exception exception)
        {
            game.Log.Error(exception, $"Reading the clips in {path} failed");
            return null;
        }
    })).Value;

    private XElement? ReadDrawing(string name) => File.Exists(PathOf(name)) ? XDocument.Load(PathOf(name)).Root : null;

    private string PathOf(string name) => Path.Combine(folder, name + ".svg");
}
