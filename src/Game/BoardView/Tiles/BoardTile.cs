namespace Pawnhollow;

/// <summary>A tile with which boards are painted. It chooses its picture by where it lies and by what lies around it.</summary>
public record BoardTile(string Name)
{
    /// <summary>The layers on which its object is drawn; the first is the usual one.</summary>
    public IReadOnlyList<BoardLayer> PreferredLayers { get; init; } = [];

    /// <summary>
    /// Where land ends, pictures lie on the corners of its squares: this is the beginning of their names, such as
    /// "beach/tiles#shore-". None for what is no land.
    /// </summary>
    public string? Edge { get; init; }

    /// <summary>Whether it must be drawn anew when a tile beside it changes.</summary>
    public virtual bool MindsNeighbours => false;

    /// <summary>Whether its picture changes with time.</summary>
    public virtual bool IsMoving => false;

    /// <summary>What to draw on a square; null draws nothing.</summary>
    public virtual Tile? Draw(BoardLayerRenderer layer, Cell cell) => null;
}
