using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// Rotates the element on its object to match the edge between the second and the third corner of a polygon, and sizes it.
/// </summary>
/// <param name="polygon">The polygon whose edge sets the rotation.</param>
/// <param name="root">The element whose height determines the size.</param>
public sealed class PolygonLabel(Polygon polygon, Element root) : Component
{
    [Self] private readonly Element rect = null!;

    /// <summary>Width relative to the height of the root. The height is a quarter of the width.</summary>
    public float SizeFactor { get; init; } = 0.8f;

    /// <summary>Added to the rotation, in degrees.</summary>
    public float AngleOffset { get; init; } = 90;

    protected override void LateUpdate()
    {
        var points = polygon.AbsolutePoints();
        if (points.Length < 3) return;
        var edge = points[2] - points[1];
        // Acos gives the same angle for an edge and its mirror image, so text is never upside down.
        var angle = edge == Vector2.Zero ? 0 : MathF.Acos(Math.Clamp(edge.Y / edge.Length(), -1, 1)) * 180 / MathF.PI;
        GameObject.Rotation = AngleOffset - angle;
        var size = root.Height * SizeFactor;
        rect.Size = new Vector2(size, size / 4);
    }
}
