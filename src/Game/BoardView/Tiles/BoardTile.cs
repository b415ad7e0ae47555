namespace Pawnhollow;

/// <summary>A tile with which boards are painted. It chooses its picture by what lies around it.</summary>
public record BoardTile(string Name)
{
    /// <summary>The layers on which its object is drawn; the first is the usual one.</summary>
    public IReadOnlyList<BoardLayer> PreferredLayers { get; init; } = [];

    /// <summary>
    /// Where land ends, this lies on the corners of its squares: the beginning of the names of these pictures, such as
    /// "beach/tiles#shore-". None for what is no land.
    /// </summary>
    public string? Edge { get; init; }

    /// <summary>What to draw on a square; none draws nothing.</summary>
    public virtual Tile? Draw(BoardLayerRenderer layer, Cell cell) => null;
}
