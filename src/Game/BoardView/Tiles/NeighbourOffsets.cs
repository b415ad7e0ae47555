namespace Pawnhollow;

/// <summary>Offsets to the neighbours of a cell.</summary>
public static class NeighbourOffsets
{
    /// <summary>All eight neighbours in the order of <see cref="TilingRule"/> patterns: row by row from the upper left.</summary>
    public static readonly Cell[] Around = [new(-1, 1), new(0, 1), new(1, 1), new(-1, 0), new(1, 0), new(-1, -1), new(0, -1), new(1, -1)];

    /// <summary>The four orthogonal neighbours, clockwise from the one above.</summary>
    public static readonly Cell[] Sides = [new(0, 1), new(1, 0), new(0, -1), new(-1, 0)];

    public static int IndexOf(Cell offset) => Array.IndexOf(Around, offset);

    /// <summary>Rotates an offset counterclockwise by a multiple of 90 degrees.</summary>
    public static Cell Turn(Cell offset, int degrees) => degrees switch
    {
        90 => new(-offset.Y, offset.X),
        180 => new(-offset.X, -offset.Y),
        270 => new(offset.Y, -offset.X),
        _ => offset,
    };
}
