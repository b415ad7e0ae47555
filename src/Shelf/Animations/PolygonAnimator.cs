using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Moves the corners of a polygon, each in its own time.</summary>
public sealed class PolygonAnimator : StateAnimator<PointData[]>
{
    [Self] private readonly Polygon polygon = null!;

    /// <summary>A state whose corners all arrive together.</summary>
    public void Add(string name, double duration, Ease ease, params IEnumerable<Vector2> points) =>
        Add(name, [.. points.Select(point => new PointData(point, duration, ease))]);

    protected override Task Apply(PointData[] state, bool atOnce, CancellationToken token)
    {
        var points = polygon.NormalizedPoints;
        if (atOnce && points.Count > state.Length) points.RemoveRange(state.Length, points.Count - state.Length);
        // A corner that is new grows out of the last one.
        while (points.Count < state.Length) points.Add(points.Count > 0 ? points[^1] : state[points.Count].Point);
        return All(state.Select((data, i) =>
        {
            var from = points[i];
            return GameObject.Play(atOnce ? 0 : data.Duration, data.Ease, t => points[i] = Tweens.Lerp(from, data.Point, t), token);
        }).ToArray());
    }
}
