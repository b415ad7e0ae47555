using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Reads the boards of a map. Each group layer of the class "Board" is a board, and a group inside it a sub-board. Its properties are
/// composite, navigable, interior, rules, edge ("shore", "cliff" or "front") and negativeGround (light and dark cells are swapped). Its
/// tile layers are painted. Pieces may stand where the layer "Navigation" has a tile. Without that layer, they may stand on all tiles of
/// the ground that are not marked as walkable = false.
/// </summary>
/// <remarks>
/// A polygon without a class is land without cells, such as a beach around a board. Objects with a class are placed on the board. Their
/// property "path" refers to a line whose corners are the waypoints, and "senses" to a rectangle whose cells they sense.
/// </remarks>
public static class BoardMapReader
{
    public static IReadOnlyList<BoardDefinition> Read(TiledMap map)
    {
        var objects = new Dictionary<int, MapObject>();
        foreach (var one in AllLayers(map.Layers).OfType<MapObjectLayer>().SelectMany(layer => layer.Objects)) objects.TryAdd(one.Id, one);
        return [.. Boards(map.Layers).Select(group => ReadBoard(map, group, objects))];
    }

    private static BoardDefinition ReadBoard(TiledMap map, MapLayerGroup group, Dictionary<int, MapObject> objects)
    {
        var ownLayers = group.Layers.Where(layer => layer is not MapLayerGroup).ToArray();
        var tiles = ownLayers.OfType<MapTileLayer>().ToArray();
        var errors = new List<string>();
        return new BoardDefinition(group.Name)
        {
            Map = map.Name,
            Composite = Setting(() => group.Properties.Flag("composite"), false),
            Navigable = Setting(() => group.Properties.Flag("navigable", true), true),
            Interior = Setting(() => group.Properties.Flag("interior"), false),
            NegativeGround = Setting(() => group.Properties.Flag("negativeGround"), false),
            Edge = Setting(() => ReadEdge(group), BoardEdge.Shore),
            Rules = group.Properties.Text("rules"),
            Layers = [.. tiles.Where(layer => layer.Name != "Navigation")],
            Land = [.. ownLayers.OfType<MapObjectLayer>().SelectMany(layer => layer.Objects)
                .Where(one => one is { Closed: true, Class: "" }).Select(one => one.Points)],
            Navigation = [.. Navigation(tiles)],
            Objects = [.. ownLayers.OfType<MapObjectLayer>().SelectMany(layer => layer.Objects
                .Where(one => one.Class.Length > 0).Select(one => ReadObject(layer, one, objects)))],
            SubBoards = [.. Boards(group.Layers).Select(subGroup => ReadBoard(map, subGroup, objects))],
            Errors = errors,
        };

        T Setting<T>(Func<T> read, T fallback)
        {
            try
            {
                return read();
            }
            catch (MapException exception)
            {
                errors.Add(exception.Message);
                return fallback;
            }
        }
    }

    private static BoardEdge ReadEdge(MapLayerGroup group)
    {
        var text = group.Properties.Text("edge", "shore");
        if (Enum.TryParse<BoardEdge>(text, true, out var edge)) return edge;
        var known = string.Join(", ", Enum.GetNames<BoardEdge>()).ToLowerInvariant();
        throw new MapException($"{group.Properties.Where}: \"edge\" is \"{text}\"; it can be {known}.");
    }

    private static IEnumerable<Cell> Navigation(MapTileLayer[] layers) => Array.Find(layers, layer => layer.Name == "Navigation") is { } painted
        ? painted.Cells.Keys
        : layers.Where(layer => layer.Name == "Ground").SelectMany(layer => layer.Cells)
            .Where(tile => tile.Value.Properties.Flag("walkable", true)).Select(tile => tile.Key);

    private static ObjectDefinition ReadObject(MapObjectLayer layer, MapObject one, Dictionary<int, MapObject> objects)
    {
        var error = ReferenceEquals(objects[one.Id], one)
            ? null
            : $"Another object has the number {one.Id} too, so both would use the same saved data.";
        var path = Find("path")?.Points.Select(Cell.At).ToList() ?? [];
        // If the line starts on the cell of the object, the object walks to the second corner first and returns to its start at the end.
        if (path.Count > 1 && path[0] == one.Cell) path = [.. path.Skip(1), .. path[^1] == one.Cell ? [] : path.Take(1)];
        return new ObjectDefinition(one.Class, one.Cell)
        {
            Id = one.Id,
            Offset = one.Position + new Vector2(one.Size.X / 2, 0) - one.Cell.Centre,
            Name = one.Name,
            Layer = layer.Name,
            Settings = one.Properties,
            Cells = [.. one.Cells],
            Waypoints = path,
            SensorCells = Find("senses")?.Cells.ToArray() ?? [],
            Error = error,
        };

        MapObject? Find(string property)
        {
            try
            {
                if (one.Properties.Object(property) is not (var id and > 0)) return null;
                if (objects.TryGetValue(id, out var found)) return found;
                error = $"\"{property}\" points to object {id}, which is not there.";
            }
            catch (MapException exception)
            {
                error = exception.Message;
            }
            return null;
        }
    }

    /// <summary>
    /// Returns the boards among these layers. Other groups only keep boards together, so the search continues inside them.
    /// </summary>
    private static IEnumerable<MapLayerGroup> Boards(IEnumerable<MapLayer> layers) =>
        layers.OfType<MapLayerGroup>().SelectMany(group => group.Class == "Board" ? [group] : Boards(group.Layers));

    private static IEnumerable<MapLayer> AllLayers(IEnumerable<MapLayer> layers) =>
        layers.SelectMany(layer => layer is MapLayerGroup group ? AllLayers(group.Layers) : [layer]);
}
