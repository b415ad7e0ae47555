using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Lays the element on its object along the edge between the second and the third corner of a polygon.</summary>
/// <param name="polygon">Whose edge it follows.</param>
/// <param name="root">Its height gives the size.</param>
public sealed class PolygonLabel(Polygon polygon, Element root) : Component
{
    [Self] private readonly Element rect = null!;

    /// <summary>Its width as a part of the height of the root; it is a quarter as high.</summary>
    public float SizeFactor { get; init; } = 0.8f;

    /// <summary>Degrees that are added to its turn.</summary>
    public float AngleOffset { get; init; } = 90;

    protected override void LateUpdate()
    {
        var points = polygon.AbsolutePoints();
        if (points.Length < 3) return;
        var edge = points[2] - points[1];
        // An edge and its mirror image give the same angle, so that no word stands on its head.
        var angle = edge == Vector2.Zero ? 0 : MathF.Acos(Math.Clamp(edge.Y / edge.Length(), -1, 1)) * 180 / MathF.PI;
        GameObject.Rotation = AngleOffset - angle;
        var size = root.Height * SizeFactor;
        rect.Size = new Vector2(size, size / 4);
    }
}
