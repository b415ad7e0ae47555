namespace Pawnhollow.Rules;

/// <summary>What the letters of a drawn board mean.</summary>
public sealed class BoardLegend
{
    private readonly Dictionary<char, Letter> letters = [];

    /// <summary>Sand or grass, on which pieces stand, or rock and water, on which they don't.</summary>
    /// <param name="letter">How it is drawn.</param>
    /// <param name="tile">What the square is made of; without it nothing is painted.</param>
    /// <param name="walkable">Whether pieces can stand there.</param>
    /// <param name="over">What lies flat on it, such as a path.</param>
    public BoardLegend Ground(char letter, string tile = "", bool walkable = true, string? over = null)
    {
        letters[letter] = new Letter(tile, walkable, null, over);
        return this;
    }

    /// <summary>A thing that stands on the ground of the first letter that was given.</summary>
    public BoardLegend Thing(char letter, string template, Func<ObjectDefinition, ObjectDefinition>? set = null)
    {
        var ground = letters.Values.First();
        letters[letter] = new Letter(ground.Tile, true, (set ?? (plan => plan))(new ObjectDefinition(template)), null);
        return this;
    }

    /// <summary>
    /// Reads a board that is drawn with one letter for each cell. A space is no cell at all.
    /// </summary>
    /// <param name="corner">Where the lower left letter lies in the common grid.</param>
    public BoardDefinition Read(string name, string drawing, Cell corner = default)
    {
        var rows = drawing.Split('\n').Select(row => row.TrimEnd('\r')).ToArray();
        var ground = new Dictionary<Cell, MapTile>();
        var over = new Dictionary<Cell, MapTile>();
        var navigation = new HashSet<Cell>();
        var things = new List<ObjectDefinition>();
        var none = new MapProperties(name, new Dictionary<string, string>());
        for (var row = 0; row < rows.Length; row++)
        {
            for (var column = 0; column < rows[row].Length; column++)
            {
                var sign = rows[row][column];
                if (sign == ' ') continue;
                var cell = corner + new Cell(column, rows.Length - 1 - row);
                if (!letters.TryGetValue(sign, out var letter))
                    throw new MapException(
                        $"{name}: the letter {sign} in column {column}, row {row} has no meaning. Known: {string.Concat(letters.Keys)}");
                ground[cell] = new MapTile("", 0, letter.Tile, none, false);
                if (letter.Over is not null) over[cell] = new MapTile("", 0, letter.Over, none, false);
                if (letter.Walkable) navigation.Add(cell);
                if (letter.Thing is { } thing) things.Add(thing with { Cell = cell, Cells = [cell], Id = things.Count + 1 });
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
            Objects = things,
        };
    }

    private sealed record Letter(string Tile, bool Walkable, ObjectDefinition? Thing, string? Over);
}
