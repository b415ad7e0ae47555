using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Animates the corners of a polygon, each with its own duration.</summary>
public sealed class PolygonAnimator : StateAnimator<PointData[]>
{
    [Self] private readonly Polygon polygon = null!;

    /// <summary>Adds a state whose corners all have the same duration.</summary>
    public void Add(string name, double duration, Ease ease, params IEnumerable<Vector2> points) =>
        Add(name, [.. points.Select(point => new PointData(point, duration, ease))]);

    protected override Task Apply(PointData[] state, bool atOnce, CancellationToken token)
    {
        var points = polygon.NormalizedPoints;
        if (atOnce && points.Count > state.Length) points.RemoveRange(state.Length, points.Count - state.Length);
        // A new corner starts at the position of the last one.
        while (points.Count < state.Length) points.Add(points.Count > 0 ? points[^1] : state[points.Count].Point);
        return All(state.Select((data, i) =>
        {
            var from = points[i];
            return GameObject.Play(atOnce ? 0 : data.Duration, data.Ease, t => points[i] = Tweens.Lerp(from, data.Point, t), token);
        }).ToArray());
    }
}
