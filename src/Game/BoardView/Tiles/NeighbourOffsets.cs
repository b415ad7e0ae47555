namespace Pawnhollow;

/// <summary>The eight cells around a cell.</summary>
public static class NeighbourOffsets
{
    /// <summary>In the order in which patterns name them: row by row from the upper left one.</summary>
    public static readonly Cell[] Around = [new(-1, 1), new(0, 1), new(1, 1), new(-1, 0), new(1, 0), new(-1, -1), new(0, -1), new(1, -1)];

    /// <summary>Those at its sides, clockwise from the one above.</summary>
    public static readonly Cell[] Sides = [new(0, 1), new(1, 0), new(0, -1), new(-1, 0)];

    public static int IndexOf(Cell offset) => Array.IndexOf(Around, offset);

    /// <summary>Turned about the middle, against the clock.</summary>
    public static Cell Turn(Cell offset, int degrees) => degrees switch
    {
        90 => new(-offset.Y, offset.X),
        180 => new(-offset.X, -offset.Y),
        270 => new(offset.Y, -offset.X),
        _ => offset,
    };
}
