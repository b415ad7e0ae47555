using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// A square of the grid that all boards of a map share; y grows away from the child. Steps and distances are counted in these.
/// </summary>
public readonly record struct Cell(int X, int Y)
{
    /// <summary>Where its lower left corner lies in the world.</summary>
    public Vector2 Corner => new(X, Y * Units.CellDepth);

    public Vector2 Centre => new(X + 0.5f, (Y + 0.5f) * Units.CellDepth);

    /// <summary>As a way: how many steps it takes, each to one of the eight squares around.</summary>
    public int Steps => Math.Max(Math.Abs(X), Math.Abs(Y));

    /// <summary>As a way: whether it leads along a row, a column or a diagonal.</summary>
    public bool IsStraight => X == 0 || Y == 0 || Math.Abs(X) == Math.Abs(Y);

    /// <summary>The square in which a point of the world lies.</summary>
    public static Cell At(Vector2 point) => new((int)MathF.Floor(point.X), (int)MathF.Floor(point.Y / Units.CellDepth));

    public static Cell operator +(Cell a, Cell b) => new(a.X + b.X, a.Y + b.Y);

    public static Cell operator -(Cell a, Cell b) => new(a.X - b.X, a.Y - b.Y);

    public static Cell operator *(Cell cell, int times) => new(cell.X * times, cell.Y * times);

    public override string ToString() => FormattableString.Invariant($"{X},{Y}");
}
