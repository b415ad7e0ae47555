using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Pawnhollow.Engine;

/// <summary>Finds the drawings of puppets and the clips that move them.</summary>
public sealed class PuppetRigs
{
    /// <summary>What things do in every place, and what every character can do, since all have the same parts.</summary>
    private static readonly string[] SharedClips = ["things/clips", "pieces/clips"];

    private readonly Game game;
    private readonly string folder;
    private readonly Dictionary<PuppetAppearance, PuppetRig> figures = [];
    private readonly HashSet<(string?, string)> missed = [];
    private readonly ConcurrentDictionary<string, Lazy<ClipLibrary?>> books = new();
    private int lastNumber;

    internal PuppetRigs(Game game)
    {
        this.game = game;
        folder = Path.Combine(game.Settings.AssetsFolder, "art");
    }

    /// <summary>
    /// Reads drawings on other threads, so that the child does not wait when a puppet first comes in. Names are like "pieces/king" and
    /// "pieces/king@night". What is missing or damaged is named when it is first used.
    /// </summary>
    public Task Load(IEnumerable<string> names) =>
        game.RunInBackground(() => game.Display.Pictures.ReadShapes([.. names.AsParallel().SelectMany(PartsOf)]));

    /// <summary>A clip as this puppet plays it, from the book of its place or from the shared one; null when there is none.</summary>
    internal Clip? FindClip(string name, PuppetAppearance appearance)
    {
        var known = BooksFor(appearance).ToArray();
        var nature = known.FirstOrDefault(library => library.Knows(appearance.Kind));
        try
        {
            return known.Select(library => library.Find(name, appearance.Kind, nature)).FirstOrDefault(clip => clip is not null);
        }
        catch (FormatException exception)
        {
            game.Log.Error(exception.Message);
            return null;
        }
    }

    /// <summary>
    /// A new number for a puppet. By their numbers puppets take turns in being painted, so that one frame has not all of the work.
    /// </summary>
    internal int NextNumber() => ++lastNumber;

    /// <summary>Whether a clip is missed for the first time: that is worth a line in the log, and all later times are not.</summary>
    internal bool IsMissedFirst(string? drawing, string clip) => missed.Add((drawing, clip));

    internal bool LooksLeft(PuppetAppearance appearance) => BooksFor(appearance).Any(library => library.LooksLeft(appearance.Kind));

    /// <summary>Always gives one: what is missing or damaged is a line in the log and a visible stand-in.</summary>
    internal PuppetRig Get(PuppetAppearance appearance)
    {
        if (figures.TryGetValue(appearance, out var known)) return known;
        return figures[appearance] = Make(appearance) ?? (appearance.Outfit is not null ? Get(appearance with { Outfit = null }) : StandIn(appearance));
    }

    /// <summary>Frees the pixels that were not drawn since that frame, also of those who have long gone.</summary>
    internal void Sweep(long frame)
    {
        foreach (var puppetRig in figures.Values) puppetRig.Sweep(frame);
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
            game.Log.Error(exception, $"The puppet {PathOf(appearance.Drawing)}");
            return null;
        }

        Picture PictureOf(string group) => game.Content.Get<Picture>(appearance.InColours(group));
    }

    /// <summary>A single part with the picture that stands in for missing ones.</summary>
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

    private IEnumerable<ClipLibrary> BooksFor(PuppetAppearance appearance)
    {
        for (var place = appearance.Drawing; place.LastIndexOf('/') is > 0 and var end;)
        {
            place = place[..end];
            if (!SharedClips.Contains(place + "/clips") && Book(place + "/clips") is { } own) yield return own;
        }
        foreach (var name in SharedClips)
        {
            if (Book(name) is { } shared) yield return shared;
        }
    }

    private ClipLibrary? Book(string name) => books.GetOrAdd(name, _ => new Lazy<ClipLibrary?>(() =>
    {
        var path = Path.Combine(folder, name + ".json");
        try
        {
            return File.Exists(path) ? new ClipLibrary(path, File.ReadAllBytes(path)) : null;
        }
        catch (Exception exception)
        {
            game.Log.Error(exception, $"The clips in {path}");
            return null;
        }
    })).Value;

    private XElement? ReadDrawing(string name) => File.Exists(PathOf(name)) ? XDocument.Load(PathOf(name)).Root : null;

    private string PathOf(string name) => Path.Combine(folder, name + ".svg");
}
