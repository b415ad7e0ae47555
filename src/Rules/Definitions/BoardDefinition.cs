using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Describes a board before any object of it exists. It comes from a map, or from a few lines of text in a test.</summary>
public sealed record BoardDefinition(string Name)
{
    /// <summary>Name of the map. Saved objects are named after it.</summary>
    public string Map { get; init; } = "";

    /// <summary>Whether the board is part of the play area of the board around it.</summary>
    public bool Composite { get; init; }

    public bool Navigable { get; init; } = true;

    public bool Interior { get; init; }

    public BoardEdge Edge { get; init; }

    /// <summary>Whether light and dark cells are swapped.</summary>
    public bool NegativeGround { get; init; }

    /// <summary>Name of its <see cref="RulesTemplate"/>. If empty, the rules of the board around it apply.</summary>
    public string Rules { get; init; } = "";

    /// <summary>The painted layers, the lowest one first.</summary>
    public IReadOnlyList<MapTileLayer> Layers { get; init; } = [];

    /// <summary>Outlines of land without cells around the board.</summary>
    public IReadOnlyList<IReadOnlyList<Vector2>> Land { get; init; } = [];

    /// <summary>The cells on which pieces may stand.</summary>
    public IReadOnlyCollection<Cell> Navigation { get; init; } = [];

    public IReadOnlyList<ObjectDefinition> Objects { get; init; } = [];

    public IReadOnlyList<BoardDefinition> SubBoards { get; init; } = [];

    /// <summary>Describes the invalid settings. Their default values are used instead.</summary>
    public IReadOnlyList<string> Errors { get; init; } = [];

    /// <summary>This board and all nested ones.</summary>
    public IEnumerable<BoardDefinition> SelfAndSubBoards => SubBoards.SelectMany(board => board.SelfAndSubBoards).Prepend(this);

    /// <summary>This board if it has cells, otherwise the playable boards inside it. A board without cells only groups others.</summary>
    public IEnumerable<BoardDefinition> PlayableBoards => Navigation.Count > 0 ? [this] : SubBoards.SelectMany(board => board.PlayableBoards);

    /// <summary>Returns a copy with more sub-boards.</summary>
    public BoardDefinition With(params BoardDefinition[] boards) => this with { SubBoards = [.. SubBoards, .. boards] };
}
