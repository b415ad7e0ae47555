using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>A cell of the grid of a map, or an offset between two cells. y grows away from the viewer.</summary>
public readonly record struct Cell(int X, int Y)
{
    /// <summary>World position of the lower left corner.</summary>
    public Vector2 Corner => new(X, Y * Units.CellDepth);

    public Vector2 Centre => new(X + 0.5f, (Y + 0.5f) * Units.CellDepth);

    /// <summary>For an offset: its length in steps to neighbouring cells, also diagonal ones.</summary>
    public int Steps => Math.Max(Math.Abs(X), Math.Abs(Y));

    /// <summary>For an offset: whether it runs along a row, a column or a diagonal.</summary>
    public bool IsStraight => X == 0 || Y == 0 || Math.Abs(X) == Math.Abs(Y);

    /// <summary>Returns the cell that contains a point of the world.</summary>
    public static Cell At(Vector2 point) => new((int)MathF.Floor(point.X), (int)MathF.Floor(point.Y / Units.CellDepth));

    public static Cell operator +(Cell a, Cell b) => new(a.X + b.X, a.Y + b.Y);

    public static Cell operator -(Cell a, Cell b) => new(a.X - b.X, a.Y - b.Y);

    public static Cell operator *(Cell cell, int times) => new(cell.X * times, cell.Y * times);

    public override string ToString() => FormattableString.Invariant($"{X},{Y}");
}
