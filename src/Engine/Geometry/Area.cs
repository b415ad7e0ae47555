using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A shape on the ground for hit tests. Its edge is inside; for <see cref="Cells"/>, only the left and lower edges are.</summary>
public abstract class Area
{
    /// <summary>Bounding box; <c>Top</c> is the lower edge, because y points upwards.</summary>
    public abstract SKRect Bounds { get; }

    public abstract bool Contains(Vector2 point);

    /// <summary>Creates a box around the origin or another centre.</summary>
    public static Area Box(float width, float height, Vector2 centre = default) =>
        new BoxArea(SKRect.Create(centre.X - width / 2, centre.Y - height / 2, width, height));

    public static Area Circle(float radius, Vector2 centre = default) => new CircleArea(radius, centre);

    /// <summary>Creates an area of grid cells. Later changes of the set also change the area.</summary>
    public static Area Cells(IReadOnlySet<Cell> cells) => new CellArea(cells);
}
