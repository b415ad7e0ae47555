using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Something that stands on a board: which template makes it, where, and what the designer set.</summary>
public sealed record ObjectDefinition(string Template, Cell Cell = default)
{
    private static readonly MapProperties Nothing = new("", new Dictionary<string, string>());

    /// <summary>Its number in the map, which never changes.</summary>
    public int Id { get; init; }

    /// <summary>Where its foot is, seen from the middle of its cell. Only what decorates stands exactly there.</summary>
    public Vector2 Offset { get; init; }

    /// <summary>Its own name, if it has one.</summary>
    public string Name { get; init; } = "";

    /// <summary>The container below "Layers" in which it is put.</summary>
    public string Layer { get; init; } = "Pieces";

    public MapProperties Settings { get; init; } = Nothing;

    /// <summary>All cells that it covers.</summary>
    public IReadOnlyList<Cell> Cells { get; init; } = [];

    /// <summary>Where it walks, in this order.</summary>
    public IReadOnlyList<Cell> Waypoints { get; init; } = [];

    /// <summary>Where it notices others.</summary>
    public IReadOnlyList<Cell> SensorCells { get; init; } = [];

    /// <summary>Why it can't be made, when that is known before anybody tries.</summary>
    public string? Error { get; init; }

    /// <summary>The same with a setting, as a map would have it.</summary>
    public ObjectDefinition With(string setting, string value)
    {
        var settings = Settings.Names.ToDictionary(name => name, name => Settings.Text(name));
        settings[setting] = value;
        return this with { Settings = new MapProperties(Settings.Where, settings) };
    }
}
