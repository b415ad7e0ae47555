namespace Pawnhollow;

/// <summary>A tile for painting boards. Subclasses choose its picture by its position and its neighbours.</summary>
public record BoardTile(string Name)
{
    /// <summary>Layers on which its object can be drawn, the default one first.</summary>
    public IReadOnlyList<BoardLayer> PreferredLayers { get; init; } = [];

    /// <summary>
    /// Sheet with its edge pictures, such as "beach/tiles#", which are placed on the corners of cells where land ends. Null if the tile is
    /// not land.
    /// </summary>
    public string? Edges { get; init; }

    /// <summary>Prefix of the names of the shore pictures on that sheet.</summary>
    public string ShoreNames { get; init; } = "shore-";

    /// <summary>Colours of its shore; null if it has none.</summary>
    public ShoreColours? Shore { get; init; }

    /// <summary>Whether the tile is walkable water.</summary>
    public bool IsWater { get; init; }

    /// <summary>Whether the tile must be redrawn when a neighbour changes.</summary>
    public virtual bool DependsOnNeighbours => false;

    /// <summary>Whether its picture is animated.</summary>
    public virtual bool IsMoving => false;

    /// <summary>Returns the picture for a cell, or null to draw nothing.</summary>
    public virtual Tile? Draw(BoardLayerRenderer layer, Cell cell) => null;
}
