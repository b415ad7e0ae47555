using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Something placed on a map. Its class names a template, its number never changes, so saves can rely on it.</summary>
public sealed record MapObject(int Id, string Name, string Class, Vector2 Position, Vector2 Size, MapProperties Properties)
{
    /// <summary>The corners of a line or a shape in the world; empty for points and rectangles.</summary>
    public IReadOnlyList<Vector2> Points { get; init; } = [];

    /// <summary>Whether the last point leads back to the first.</summary>
    public bool Closed { get; init; }

    public bool IsPoint => Size == Vector2.Zero && Points.Count == 0;

    /// <summary>The square on which it stands; of a rectangle, its lower left one.</summary>
    public Cell Cell => Cell.At(Position + new Vector2(0.001f));

    /// <summary>All squares that a rectangle covers at least by half.</summary>
    public IEnumerable<Cell> Cells
    {
        get
        {
            var (columns, rows) = (Math.Max(1, (int)MathF.Round(Size.X)), Math.Max(1, (int)MathF.Round(Size.Y / Units.CellDepth)));
            var first = Cell.At(Position + new Vector2(0.5f, Units.CellDepth / 2) * (IsPoint ? 0 : 1));
            for (var y = 0; y < rows; y++)
            {
                for (var x = 0; x < columns; x++) yield return first + new Cell(x, y);
            }
        }
    }
}
