namespace Pawnhollow;

/// <summary>A tile with which boards are painted. It chooses its picture by where it lies and by what lies around it.</summary>
public record BoardTile(string Name)
{
    /// <summary>The layers on which its object is drawn; the first is the usual one.</summary>
    public IReadOnlyList<BoardLayer> PreferredLayers { get; init; } = [];

    /// <summary>
    /// The sheet with the pictures of its edges, such as "beach/tiles#": where land ends, they lie on the corners of its squares. None
    /// for what is no land.
    /// </summary>
    public string? Edges { get; init; }

    /// <summary>How the names of its shores begin on that sheet.</summary>
    public string ShoreNames { get; init; } = "shore-";

    /// <summary>How its land ends at the water.</summary>
    public ShoreColours? Shore { get; init; }

    /// <summary>Whether it is water through which one can go.</summary>
    public bool IsWater { get; init; }

    /// <summary>Whether it must be drawn anew when a tile beside it changes.</summary>
    public virtual bool DependsOnNeighbours => false;

    /// <summary>Whether its picture changes with time.</summary>
    public virtual bool IsMoving => false;

    /// <summary>What to draw on a square; null draws nothing.</summary>
    public virtual Tile? Draw(BoardLayerRenderer layer, Cell cell) => null;
}
