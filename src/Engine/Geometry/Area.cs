using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A shape on the ground that can say whether a point lies in it. Its edge belongs to it.</summary>
public abstract class Area
{
    /// <summary>The smallest box around it. Top is the smaller number, as in the view of a camera.</summary>
    public abstract SKRect Bounds { get; }

    public abstract bool Contains(Vector2 point);

    /// <summary>Whether their boxes touch or overlap.</summary>
    public bool Overlaps(Area other) => Bounds.IntersectsWithInclusive(other.Bounds);

    /// <summary>A box around the middle, or around another point.</summary>
    public static Area Box(float width, float height, Vector2 centre = default) =>
        new BoxArea(SKRect.Create(centre.X - width / 2, centre.Y - height / 2, width, height));

    public static Area Circle(float radius, Vector2 centre = default) => new CapsuleArea(centre, centre, radius);

    /// <summary>A box with round ends, upright or lying, whichever way is longer.</summary>
    public static Area Capsule(float width, float height, Vector2 centre = default)
    {
        var half = new Vector2(Math.Max(width - height, 0), Math.Max(height - width, 0)) / 2;
        return new CapsuleArea(centre - half, centre + half, Math.Min(width, height) / 2);
    }

    public static Area Polygon(params IReadOnlyList<Vector2> corners) => new PolygonArea(corners);

    /// <summary>Squares of the grid; they may change later.</summary>
    public static Area Cells(IReadOnlySet<Cell> cells) => new CellArea(cells);
}
