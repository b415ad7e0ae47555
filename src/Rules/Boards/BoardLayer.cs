namespace Pawnhollow.Rules;

/// <summary>
/// A drawing layer of a board, the same for all boards. Layers with a higher order are drawn above those with a lower one.
/// </summary>
public sealed record BoardLayer(string Name, int SortingOrder = 0)
{
    /// <summary>The tiles of the cells.</summary>
    public static readonly BoardLayer Ground = new("Ground", -60);

    /// <summary>Flat objects on the ground: paths, tracks.</summary>
    public static readonly BoardLayer GroundOver = new("GroundOver", -50);

    /// <summary>Shores and cliffs around the cells.</summary>
    public static readonly BoardLayer Edges = new("Edges", -40);

    /// <summary>
    /// Shadows of everything that stands on the board. Flat objects under a piece, such as markers, are drawn below them.
    /// </summary>
    public static readonly BoardLayer Shadows = new("Shadows", -1);

    /// <summary>Everything that stands on the board.</summary>
    public static readonly BoardLayer Pieces = new("Pieces");

    private static readonly BoardLayer[] Known = [Ground, GroundOver, Edges, Shadows, Pieces];

    /// <summary>The sorting layer of the engine: "Default", "Gameplay" or "UI".</summary>
    public string SortingLayer { get; init; } = "Default";

    /// <summary>Finds a layer by the name that a map uses. An unknown name gives a layer between the ground and the pieces.</summary>
    public static BoardLayer Named(string name) => Array.Find(Known, layer => layer.Name == name) ?? new BoardLayer(name, -30);

    /// <summary>
    /// Returns the sorting order on a board at this height. Boards at different heights sort separately, 1000 apart for each unit.
    /// </summary>
    public int OrderAt(float height) => SortingOrder + (float.IsFinite(height) ? (int)height * 1000 : 0);
}
