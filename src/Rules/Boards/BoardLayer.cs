namespace Pawnhollow.Rules;

/// <summary>A layer of a board, the same on all of them: what it holds is drawn above the layers with a smaller order.</summary>
public sealed record BoardLayer(string Name, int SortingOrder = 0)
{
    /// <summary>The squares.</summary>
    public static readonly BoardLayer Ground = new("Ground", -60);

    /// <summary>What lies flat on the squares: paths, tracks.</summary>
    public static readonly BoardLayer GroundOver = new("GroundOver", -50);

    /// <summary>The shores and cliffs around the squares.</summary>
    public static readonly BoardLayer Edges = new("Edges", -40);

    /// <summary>The shadows of all that stands on the board. What lies flat under a piece, such as a marker, is below them.</summary>
    public static readonly BoardLayer Shadows = new("Shadows", -1);

    /// <summary>All that stands on the board.</summary>
    public static readonly BoardLayer Pieces = new("Pieces");

    private static readonly BoardLayer[] Known = [Ground, GroundOver, Edges, Shadows, Pieces];

    /// <summary>Of the sorting layers of the engine: "Default", "Gameplay" or "UI".</summary>
    public string SortingLayer { get; init; } = "Default";

    /// <summary>The layer that a map means by this name. An unknown one lies between the ground and the pieces.</summary>
    public static BoardLayer Named(string name) => Array.Find(Known, layer => layer.Name == name) ?? new BoardLayer(name, -30);

    /// <summary>Boards at another height sort in a band of their own.</summary>
    public int OrderAt(float height) => SortingOrder + (float.IsFinite(height) ? (int)height * 1000 : 0);
}
