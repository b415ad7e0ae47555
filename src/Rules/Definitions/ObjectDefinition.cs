using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Describes an object on a board: the template that creates it, its cell, and the settings of the designer.</summary>
public sealed record ObjectDefinition(string Template, Cell Cell = default)
{
    private static readonly MapProperties Nothing = new("", new Dictionary<string, string>());

    /// <summary>Number of the object in the map. It never changes, since saved data refers to it.</summary>
    public int Id { get; init; }

    /// <summary>Offset of its base from the centre of its cell, in units. Pieces ignore it: they stand in the centre.</summary>
    public Vector2 Offset { get; init; }

    /// <summary>Name of the object; empty if it has none of its own.</summary>
    public string Name { get; init; } = "";

    /// <summary>Name of the container below "Layers" that holds the object.</summary>
    public string Layer { get; init; } = "Pieces";

    public MapProperties Settings { get; init; } = Nothing;

    /// <summary>All cells that the object covers.</summary>
    public IReadOnlyList<Cell> Cells { get; init; } = [];

    /// <summary>The cells to which it walks, in this order.</summary>
    public IReadOnlyList<Cell> Waypoints { get; init; } = [];

    /// <summary>The cells on which it notices pieces.</summary>
    public IReadOnlyList<Cell> SensorCells { get; init; } = [];

    /// <summary>An error in the map. If set, the object is not created.</summary>
    public string? Error { get; init; }

    /// <summary>Returns a copy with this setting, as if it came from a map.</summary>
    public ObjectDefinition With(string setting, string value)
    {
        var settings = Settings.Names.ToDictionary(name => name, name => Settings.Text(name));
        settings[setting] = value;
        return this with { Settings = new MapProperties(Settings.Where, settings) };
    }
}
