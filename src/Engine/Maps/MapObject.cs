using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>An object placed on a map. Its class names a template. Its ID never changes, so saves can refer to it.</summary>
public sealed record MapObject(int Id, string Name, string Class, Vector2 Position, Vector2 Size, MapProperties Properties)
{
    /// <summary>World positions of the corners of a line or polygon. Empty for points and rectangles.</summary>
    public IReadOnlyList<Vector2> Points { get; init; } = [];

    /// <summary>True for a polygon, false for a line.</summary>
    public bool Closed { get; init; }

    public bool IsPoint => Size == Vector2.Zero && Points.Count == 0;

    /// <summary>The cell that contains the object. For a rectangle, its lower left cell.</summary>
    public Cell Cell => Cell.At(Position + new Vector2(0.001f));

    /// <summary>The cells that a rectangle covers at least by half, but at least one.</summary>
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
