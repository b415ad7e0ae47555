using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Pawnhollow.Engine;

/// <summary>
/// A map of the Tiled editor (.tmx with CSV layers), converted to world coordinates: the lower left cell is 0,0 and y grows upwards.
/// </summary>
public sealed class TiledMap
{
    /// <summary>Bits of a tile number that say how the editor shows the tile mirrored or turned. Boards ignore them.</summary>
    private const uint AllFlags = 0xF0000000;

    private readonly string file;
    private readonly List<(int First, string Name, Dictionary<int, XElement> Tiles)> sets = [];
    private readonly Vector2 tileSize;

    private TiledMap(string file, XElement root, Func<string, string> readOther)
    {
        this.file = file;
        Name = Path.GetFileNameWithoutExtension(file);
        if (root.Name != "map") throw Error("", $"the outermost element is <{root.Name}>, but <map> was expected");
        if ((string?)root.Attribute("orientation") is { } orientation and not "orthogonal")
            throw Error("", $"its orientation is {orientation}, but orthogonal was expected");
        if (Int(root, "infinite") == 1) throw Error("", "it is infinite; give it a fixed size in the editor");
        Width = Int(root, "width");
        Height = Int(root, "height");
        tileSize = new Vector2(Int(root, "tilewidth"), Int(root, "tileheight"));
        if (Width <= 0 || Height <= 0 || tileSize.X <= 0 || tileSize.Y <= 0) throw Error("", "it has no size");
        foreach (var set in root.Elements("tileset")) ReadSet(set, readOther);
        Layers = ReadLayers(root, "");
    }

    /// <summary>File name without extension. Saves are named after it.</summary>
    public string Name { get; }

    /// <summary>In cells.</summary>
    public int Width { get; }

    public int Height { get; }

    public IReadOnlyList<MapLayer> Layers { get; }

    public static TiledMap Load(string path) =>
        Parse(path, File.ReadAllText(path), other => File.ReadAllText(Path.Combine(Path.GetDirectoryName(path)!, other)));

    /// <summary>Parses a map. <paramref name="readOther"/> returns the text of an external tile set by its file name.</summary>
    public static TiledMap Parse(string file, string text, Func<string, string>? readOther = null)
    {
        try
        {
            return new TiledMap(Path.GetFileName(file), ReadXml(text), readOther
                ?? (name => throw new FileNotFoundException($"There is no {name}.")));
        }
        catch (XmlException exception)
        {
            throw new MapException($"{Path.GetFileName(file)} is not a valid map: {exception.Message}", exception);
        }
    }

    private static XElement ReadXml(string text)
    {
        using var reader = XmlReader.Create(new StringReader(text), new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
        return XDocument.Load(reader).Root!;
    }

    private void ReadSet(XElement set, Func<string, string> readOther)
    {
        var first = Int(set, "firstgid");
        if ((string?)set.Attribute("source") is { } source)
        {
            try
            {
                set = ReadXml(readOther(source));
            }
            catch (Exception exception) when (exception is IOException or XmlException)
            {
                throw new MapException($"{file}: the tile set {source} can't be read: {exception.Message}", exception);
            }
        }
        sets.Add((first, (string?)set.Attribute("name") ?? "", set.Elements("tile").ToDictionary(tile => Int(tile, "id"))));
    }

    private List<MapLayer> ReadLayers(XElement parent, string place)
    {
        var layers = new List<MapLayer>();
        foreach (var element in parent.Elements())
        {
            if (element.Name.LocalName is not ("layer" or "objectgroup" or "group")) continue;
            var name = (string?)element.Attribute("name") ?? "";
            var kind = (string?)element.Attribute("class") ?? "";
            var visible = (string?)element.Attribute("visible") != "0";
            var here = place.Length == 0 ? name : $"{place}/{name}";
            var properties = ReadProperties(element, $"{file}, layer {here}");
            layers.Add(element.Name.LocalName switch
            {
                "group" => new MapLayerGroup(name, kind, visible, properties, ReadLayers(element, here)),
                "layer" => new MapTileLayer(name, kind, visible, properties, ReadTiles(element, here)),
                _ => new MapObjectLayer(name, kind, visible, properties, [.. element.Elements("object").Select(one => ReadObject(one, here))]),
            });
        }
        return layers;
    }

    private Dictionary<Cell, MapTile> ReadTiles(XElement layer, string place)
    {
        var data = layer.Element("data") ?? throw Error(place, "it has no tiles");
        if ((string?)data.Attribute("encoding") != "csv")
            throw Error(place, "its tiles are not stored as CSV; change the map's format in the editor");
        var numbers = data.Value.Split(',', StringSplitOptions.TrimEntries);
        if (numbers.Length != Width * Height) throw Error(place, $"it has {numbers.Length} tiles, but {Width} x {Height} were expected");
        var cells = new Dictionary<Cell, MapTile>();
        for (var i = 0; i < numbers.Length; i++)
        {
            if (!uint.TryParse(numbers[i], NumberStyles.None, CultureInfo.InvariantCulture, out var number))
                throw Error(place, $"tile {i % Width},{i / Width} is \"{numbers[i]}\", but a number was expected");
            if ((number & ~AllFlags) != 0) cells[new Cell(i % Width, Height - 1 - i / Width)] = ReadTile(number, place);
        }
        return cells;
    }

    private MapTile ReadTile(uint number, string place)
    {
        var id = (int)(number & ~AllFlags);
        var set = sets.FindLast(one => one.First <= id);
        if (set.Tiles is null) throw Error(place, $"tile {id} belongs to no tile set");
        var tile = set.Tiles.GetValueOrDefault(id - set.First);
        return new MapTile(Class(tile), ReadProperties(tile, $"{file}, tile set {set.Name}, tile {id - set.First}"));
    }

    private MapObject ReadObject(XElement element, string layer)
    {
        var id = Int(element, "id");
        var name = (string?)element.Attribute("name") ?? "";
        var place = $"{layer}, object {id}{(name.Length > 0 ? $" ({name})" : "")}";
        var size = new Vector2(Float(element, "width"), Float(element, "height")) / tileSize * new Vector2(1, Units.CellDepth);
        var corner = new Vector2(Float(element, "x"), Float(element, "y"));
        // Tiled positions tile objects by their lower left corner, all others by the upper left one.
        var tile = element.Attribute("gid") is { } gid ? ReadTile((uint)gid, place) : null;
        var position = ToWorld(corner) - (tile is null ? new Vector2(0, size.Y) : Vector2.Zero);
        var line = element.Element("polyline") ?? element.Element("polygon");
        var kind = Class(element);
        return new MapObject(id, name, kind.Length > 0 ? kind : tile?.Class ?? "", position, size,
            ReadProperties(element, $"{file}, layer {place}"))
        {
            Points = line is null ? [] : [.. ((string?)line.Attribute("points") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(point => ToWorld(corner + ReadPoint(point, place)))],
            Closed = line?.Name == "polygon",
        };
    }

    private Vector2 ToWorld(Vector2 pixels) => new(pixels.X / tileSize.X, (Height - pixels.Y / tileSize.Y) * Units.CellDepth);

    private Vector2 ReadPoint(string text, string place)
    {
        var parts = text.Split(',');
        return parts.Length == 2 && float.TryParse(parts[0], CultureInfo.InvariantCulture, out var x)
            && float.TryParse(parts[1], CultureInfo.InvariantCulture, out var y)
                ? new Vector2(x, y)
                : throw Error(place, $"\"{text}\" is not a point");
    }

    private static string Class(XElement? element) => (string?)element?.Attribute("class") ?? (string?)element?.Attribute("type") ?? "";

    private static MapProperties ReadProperties(XElement? element, string place) =>
        new(place, element?.Element("properties")?.Elements("property")
            .ToDictionary(one => (string?)one.Attribute("name") ?? "", one => (string?)one.Attribute("value") ?? one.Value) ?? []);

    private static int Int(XElement element, string name) => (int)Float(element, name);

    private static float Float(XElement element, string name) =>
        float.TryParse((string?)element.Attribute(name), CultureInfo.InvariantCulture, out var value) ? value : 0;

    private MapException Error(string place, string what) => new($"{file}{(place.Length > 0 ? $", layer {place}" : "")}: {what}.");
}
