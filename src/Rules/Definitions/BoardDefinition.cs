using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// What a map, or a few lines of text in a test, say of a board before anything of it exists.
/// </summary>
public sealed record BoardDefinition(string Name)
{
    /// <summary>The map from which it comes; what is saved is named after it.</summary>
    public string Map { get; init; } = "";

    /// <summary>Part of the board around it.</summary>
    public bool Composite { get; init; }

    public bool Navigable { get; init; } = true;

    public bool Interior { get; init; }

    /// <summary>One sees all of it from its first square on, from a little further away.</summary>
    public bool FitsView { get; init; }

    /// <summary>How its land ends.</summary>
    public BoardEdge Edge { get; init; }

    /// <summary>Light and dark squares have changed places.</summary>
    public bool NegativeGround { get; init; }

    /// <summary>The name of its rules of play; a board without any is played by the board around it.</summary>
    public string Rules { get; init; } = "";

    /// <summary>What is painted, lowest layer first.</summary>
    public IReadOnlyList<MapTileLayer> Layers { get; init; } = [];

    /// <summary>Land without squares that lies around them: the points round each piece of it.</summary>
    public IReadOnlyList<IReadOnlyList<Vector2>> Land { get; init; } = [];

    /// <summary>The cells on which pieces may stand.</summary>
    public IReadOnlyCollection<Cell> Navigation { get; init; } = [];

    public IReadOnlyList<ObjectDefinition> Objects { get; init; } = [];

    public IReadOnlyList<BoardDefinition> SubBoards { get; init; } = [];

    /// <summary>What is wrong with its settings, for which the usual ones stand in.</summary>
    public IReadOnlyList<string> Errors { get; init; } = [];

    /// <summary>Itself and all boards inside it.</summary>
    public IEnumerable<BoardDefinition> WithInner => SubBoards.SelectMany(board => board.WithInner).Prepend(this);

    /// <summary>The boards over which one walks: itself, or those inside it when it has no squares and only holds them together.</summary>
    public IEnumerable<BoardDefinition> PlayableBoards => Navigation.Count > 0 ? [this] : SubBoards.SelectMany(board => board.PlayableBoards);

    /// <summary>The same with more boards inside.</summary>
    public BoardDefinition With(params BoardDefinition[] boards) => this with { SubBoards = [.. SubBoards, .. boards] };
}
