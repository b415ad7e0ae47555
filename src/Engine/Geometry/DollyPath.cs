using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// A smooth curve through points (Catmull-Rom spline), along which an object can move. The z of a point is an extra value for that
/// object, such as zoom or height.
/// </summary>
public sealed class DollyPath
{
    private const int StepsToAPoint = 16;

    private readonly IReadOnlyList<Vector3> points;
    private readonly float[] lengths;

    /// <param name="points">In world units.</param>
    /// <param name="isClosed">Whether the last point is connected to the first.</param>
    public DollyPath(IReadOnlyList<Vector3> points, bool isClosed = false)
    {
        if (points.Count < 2) throw new ArgumentException($"A path needs two points or more; there are {points.Count}.", nameof(points));
        this.points = points;
        IsClosed = isClosed;
        lengths = new float[(isClosed ? points.Count : points.Count - 1) * StepsToAPoint + 1];
        for (var i = 1; i < lengths.Length; i++)
        {
            var offset = Between((i - 1f) / StepsToAPoint) - Between((float)i / StepsToAPoint);
            lengths[i] = lengths[i - 1] + new Vector2(offset.X, offset.Y).Length();
        }
    }

    public bool IsClosed { get; }

    /// <summary>In world units.</summary>
    public float Length => lengths[^1];

    /// <summary>Returns the point at this distance from the start. On a closed path, the distance wraps around.</summary>
    public Vector3 At(float distance)
    {
        distance = IsClosed && Length > 0 ? distance - MathF.Floor(distance / Length) * Length : Math.Clamp(distance, 0, Length);
        var step = Array.BinarySearch(lengths, distance);
        if (step >= 0) return Between((float)step / StepsToAPoint);
        var after = ~step;
        var share = (distance - lengths[after - 1]) / (lengths[after] - lengths[after - 1]);
        return Between((after - 1 + share) / StepsToAPoint);
    }

    /// <summary>Interpolates between the points: 1.5 is halfway from the second to the third.</summary>
    private Vector3 Between(float place)
    {
        var first = (int)place;
        var t = place - first;
        var (a, b, c, d) = (Point(first - 1), Point(first), Point(first + 1), Point(first + 2));
        return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }

    private Vector3 Point(int index) => points[IsClosed ? (index + points.Count) % points.Count : Math.Clamp(index, 0, points.Count - 1)];
}
