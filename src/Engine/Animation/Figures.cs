using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Pawnhollow.Engine;

/// <summary>Finds the drawings of puppets and the clips that move them.</summary>
public sealed class Figures
{
    /// <summary>What things do in every place, and what every character can do, since all have the same parts.</summary>
    private static readonly string[] SharedClips = ["things/clips", "pieces/clips"];

    private readonly Game game;
    private readonly string folder;
    private readonly Dictionary<FigureLook, Figure> figures = [];
    private readonly HashSet<(string?, string)> missed = [];
    private readonly ConcurrentDictionary<string, Lazy<ClipBook?>> books = new();
    private int lastNumber;

    internal Figures(Game game)
    {
        this.game = game;
        folder = Path.Combine(game.Settings.AssetsFolder, "art");
    }

    /// <summary>
    /// Reads drawings on other threads, so that the child does not wait when a puppet first comes in. Names are like "pieces/king" and
    /// "pieces/king@night". What is missing or damaged is named when it is first used.
    /// </summary>
    public Task Load(IEnumerable<string> names) =>
        game.ReadAhead(() => game.Display.Pictures.ReadShapes([.. names.AsParallel().SelectMany(PartsOf)]));

    /// <summary>A clip as this puppet plays it, from the book of its place or from the shared one; null when there is none.</summary>
    internal Clip? FindClip(string name, FigureLook look)
    {
        var known = BooksFor(look).ToArray();
        var nature = known.FirstOrDefault(book => book.Knows(look.Kind));
        try
        {
            return known.Select(book => book.Find(name, look.Kind, nature)).FirstOrDefault(clip => clip is not null);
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

    internal bool LooksLeft(FigureLook look) => BooksFor(look).Any(book => book.LooksLeft(look.Kind));

    /// <summary>Always gives one: what is missing or damaged is a line in the log and a visible stand-in.</summary>
    internal Figure Get(FigureLook look)
    {
        if (figures.TryGetValue(look, out var known)) return known;
        return figures[look] = Make(look) ?? (look.Outfit is not null ? Get(look with { Outfit = null }) : StandIn(look));
    }

    /// <summary>Frees the pixels that were not drawn since that frame, also of those who have long gone.</summary>
    internal void Sweep(long frame)
    {
        foreach (var figure in figures.Values) figure.Sweep(frame);
    }

    private Figure? Make(FigureLook look)
    {
        try
        {
            var drawing = ReadDrawing(look.Drawing);
            if (drawing is null) return null;
            return new Figure(look, drawing, look.Outfit is null ? null : ReadDrawing(Wardrobe.FileFor(look.Kind)), PictureOf);
        }
        catch (Exception exception)
        {
            game.Log.Fail(exception, $"The puppet {PathOf(look.Drawing)}");
            return null;
        }

        Picture PictureOf(string group) => game.Content.Get<Picture>(look.InColours(group));
    }

    /// <summary>A single part with the picture that stands in for missing ones.</summary>
    private Figure StandIn(FigureLook look)
    {
        var drawing = XElement.Parse($"<svg viewBox=\"-40 -40 80 80\"><g id=\"{look.Kind}-all\" data-pivot=\"0 0\"/></svg>");
        return new Figure(look, drawing, null, _ => game.Content.Get<Picture>(look.Drawing + "#all"));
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

    private IEnumerable<ClipBook> BooksFor(FigureLook look)
    {
        for (var place = look.Drawing; place.LastIndexOf('/') is > 0 and var end;)
        {
            place = place[..end];
            if (!SharedClips.Contains(place + "/clips") && Book(place + "/clips") is { } own) yield return own;
        }
        foreach (var name in SharedClips)
        {
            if (Book(name) is { } shared) yield return shared;
        }
    }

    private ClipBook? Book(string name) => books.GetOrAdd(name, _ => new Lazy<ClipBook?>(() =>
    {
        var path = Path.Combine(folder, name + ".json");
        try
        {
            return File.Exists(path) ? new ClipBook(path, File.ReadAllBytes(path)) : null;
        }
        catch (Exception exception)
        {
            game.Log.Fail(exception, $"The clips in {path}");
            return null;
        }
    })).Value;

    private XElement? ReadDrawing(string name) => File.Exists(PathOf(name)) ? XDocument.Load(PathOf(name)).Root : null;

    private string PathOf(string name) => Path.Combine(folder, name + ".svg");
}
