namespace Pawnhollow.Rules;

/// <summary>Defines what the letters of a board mean that is drawn as text.</summary>
public sealed class BoardLegend
{
    private readonly Dictionary<char, Letter> letters = [];

    /// <summary>Defines a letter for ground: sand or grass, on which pieces stand, or rock and water, on which they don't.</summary>
    /// <param name="tile">Name of the tile; if empty, nothing is painted.</param>
    /// <param name="over">Name of a flat tile on top of it, such as a path.</param>
    public BoardLegend Ground(char letter, string tile = "", bool walkable = true, string? over = null)
    {
        letters[letter] = new Letter(tile, walkable, null, over);
        return this;
    }

    /// <summary>Defines a letter for an object. It stands on the ground whose letter was defined first.</summary>
    public BoardLegend Object(char letter, string template, Func<ObjectDefinition, ObjectDefinition>? set = null)
    {
        var ground = letters.Values.First();
        letters[letter] = new Letter(ground.Tile, true, (set ?? (definition => definition))(new ObjectDefinition(template)), null);
        return this;
    }

    /// <summary>Reads a board that is drawn with one letter for each cell. A space is no cell.</summary>
    /// <param name="corner">Cell of the lower left letter in the common grid.</param>
    public BoardDefinition Read(string name, string drawing, Cell corner = default)
    {
        var rows = drawing.Split('\n').Select(row => row.TrimEnd('\r')).ToArray();
        var ground = new Dictionary<Cell, MapTile>();
        var over = new Dictionary<Cell, MapTile>();
        var navigation = new HashSet<Cell>();
        var objects = new List<ObjectDefinition>();
        var none = new MapProperties(name, new Dictionary<string, string>());
        for (var row = 0; row < rows.Length; row++)
        {
            for (var column = 0; column < rows[row].Length; column++)
            {
                var symbol = rows[row][column];
                if (symbol == ' ') continue;
                var cell = corner + new Cell(column, rows.Length - 1 - row);
                if (!letters.TryGetValue(symbol, out var letter))
                    throw new MapException(
                        $"{name}: the letter {symbol} in column {column}, row {row} has no meaning. Known: {string.Concat(letters.Keys)}");
                ground[cell] = new MapTile(letter.Tile, none);
                if (letter.Over is not null) over[cell] = new MapTile(letter.Over, none);
                if (letter.Walkable) navigation.Add(cell);
                if (letter.Thing is { } definition) objects.Add(definition with { Cell = cell, Cells = [cell], Id = objects.Count + 1 });
            }
        }
        return new BoardDefinition(name)
        {
            Map = name,
            Layers =
            [
                new MapTileLayer("Ground", "", true, none, ground),
                .. over.Count > 0 ? [new MapTileLayer("GroundOver", "", true, none, over)] : Array.Empty<MapTileLayer>(),
            ],
            Navigation = navigation,
            Objects = objects,
        };
    }

    private sealed record Letter(string Tile, bool Walkable, ObjectDefinition? Thing, string? Over);
}
