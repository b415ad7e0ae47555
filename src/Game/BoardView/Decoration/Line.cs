using System.Numerics;

namespace Pawnhollow;

/// <summary>A line through points, open or closed, with optional round corners. Normals point to the left of its direction.</summary>
public sealed class Line
{
    private readonly Corner[] corners;
    private readonly float[] ends;

    /// <param name="points">At least two points, not all in the same position.</param>
    /// <param name="isClosed">Connects the last point to the first.</param>
    public Line(IReadOnlyList<AnchorPoint> points, bool isClosed = false)
    {
        if (points.Count < 2) throw new ArgumentException($"A line needs at least two points, but has {points.Count}.", nameof(points));
        IsClosed = isClosed;
        corners = new Corner[points.Count];
        for (var i = 0; i < points.Count; i++) corners[i] = Corner.Plain(points[i].Position);
        for (var i = 0; i < points.Count; i++)
        {
            if (isClosed || i > 0 && i < points.Count - 1) corners[i] = Corner.Between(Before(i), points[i], After(i));
        }
        ends = new float[isClosed ? points.Count : points.Count - 1];
        for (var i = 0; i < ends.Length; i++) ends[i] = (i > 0 ? ends[i - 1] : 0) + LengthAfter(i);
        if (Length == 0) throw new ArgumentException("All points of the line have the same position.", nameof(points));
    }

    public bool IsClosed { get; }

    public float Length => ends[^1];

    /// <summary>Returns a point of the line and its normal. 0 is the start of the line, 1 its end.</summary>
    public (Vector2 Point, Vector2 Normal) GetPointOnLine(float t)
    {
        var distance = t * Length;
        var segment = Math.Min(Array.FindIndex(ends, end => distance <= end) is var found and >= 0 ? found : ends.Length - 1, ends.Length - 1);
        distance -= segment > 0 ? ends[segment - 1] : 0;
        var (from, to) = (corners[segment], After(segment));
        if (distance < from.HalfArc) return from.OnArc(0.5f + distance / from.HalfArc / 2);
        distance -= from.HalfArc;
        var (start, end) = (from.Position + from.ToNext, to.Position + to.ToPrevious);
        var straight = Vector2.Distance(start, end);
        if (distance <= straight || to.HalfArc == 0)
        {
            var edge = to.Position - from.Position;
            return (Vector2.Lerp(start, end, straight > 0 ? Math.Min(distance / straight, 1) : 0), Normalize(new Vector2(-edge.Y, edge.X)));
        }
        return to.OnArc(Math.Min((distance - straight) / to.HalfArc, 1) / 2);
    }

    private static Vector2 Normalize(Vector2 vector) => vector.Length() > 1e-5f ? Vector2.Normalize(vector) : Vector2.Zero;

    private Corner Before(int index) => corners[(index + corners.Length - 1) % corners.Length];

    private Corner After(int index) => corners[(index + 1) % corners.Length];

    /// <summary>Returns the length from the middle of one corner to the middle of the next.</summary>
    private float LengthAfter(int index)
    {
        var (from, to) = (corners[index], After(index));
        return from.HalfArc + Vector2.Distance(from.Position + from.ToNext, to.Position + to.ToPrevious) + to.HalfArc;
    }

    /// <summary>A point of the line with the arc that rounds it.</summary>
    /// <param name="Position">The point where the edges meet.</param>
    /// <param name="Centre">Centre of the arc.</param>
    /// <param name="ToPrevious">Vector from the point to the start of the arc.</param>
    /// <param name="ToNext">Vector from the point to the end of the arc.</param>
    /// <param name="Start">Start angle of the arc, around its centre.</param>
    /// <param name="Sweep">Angle from the start to the end of the arc.</param>
    /// <param name="Radius">Radius of the arc.</param>
    private readonly record struct Corner(
        Vector2 Position, Vector2 Centre, Vector2 ToPrevious, Vector2 ToNext, float Start, float Sweep, float Radius)
    {
        public float HalfArc => MathF.Abs(Sweep) * Radius / 2;

        public static Corner Plain(Vector2 position) => new(position, position, default, default, 0, 0, 0);

        public static Corner Between(in Corner before, in AnchorPoint point, in Corner after)
        {
            var (back, ahead) = (before.Position - point.Position, after.Position - point.Position);
            var (toBefore, toAfter) = (Normalize(back), Normalize(ahead));
            var middle = Normalize(toBefore + toAfter);
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(toBefore, toAfter), -1, 1)) / 2;
            // A straight line has no corner, nor has one that turns back on itself.
            if (!point.IsRounded || middle == default || MathF.Cos(half) < 1e-4f || MathF.Sin(half) < 1e-4f) return Plain(point.Position);
            var room = Math.Min(back.Length() - before.ToNext.Length(), ahead.Length() - after.ToPrevious.Length()) / MathF.Cos(half);
            var strength = Math.Min(point.SmoothStrength, Math.Max(room, 0));
            var reach = strength * MathF.Cos(half);
            var centre = point.Position + middle * strength;
            var (begin, end) = (point.Position + toBefore * reach - centre, point.Position + toAfter * reach - centre);
            var sweep = MathF.Atan2(begin.X * end.Y - begin.Y * end.X, Vector2.Dot(begin, end));
            return new Corner(
                point.Position, centre, toBefore * reach, toAfter * reach, MathF.Atan2(begin.Y, begin.X), sweep,
                strength * MathF.Sin(half));
        }

        /// <summary>Returns a point of the arc and its normal. 0 is its start, 1 its end.</summary>
        public (Vector2 Point, Vector2 Normal) OnArc(float share)
        {
            var (sine, cosine) = MathF.SinCos(Start + Sweep * share);
            var outwards = new Vector2(cosine, sine);
            // Normals point to the left, which is the outer side in a right turn.
            return (Centre + outwards * Radius, Sweep < 0 ? outwards : -outwards);
        }
    }
}
