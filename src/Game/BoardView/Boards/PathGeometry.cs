using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Builds and transforms the outlines of land, in reference pixels, and traces lines along their edges.</summary>
public static class PathGeometry
{
    private const float Depth = Units.CellDepth * Units.PixelsPerUnit;

    /// <summary>Distance between two points of a traced edge.</summary>
    private const float Step = 8;

    /// <summary>Number of neighbours on each side with which a point is averaged, to avoid kinks.</summary>
    private const int Softness = 3;

    /// <summary>Maximum number of points of a line. Short lines can be skipped while they are out of view.</summary>
    private const int MaxPoints = 160;

    public static SKRect Square(Cell cell) =>
        SKRect.Create(cell.X * Units.PixelsPerUnit, -(cell.Y + 1) * Depth, Units.PixelsPerUnit, Depth);

    /// <summary>Returns the joined outline of the cells, with round corners.</summary>
    /// <param name="cells">Cells to join.</param>
    /// <param name="radius">Radius of the corners.</param>
    /// <param name="foot">Height of the land's front side below the cells.</param>
    public static SKPath FromCells(IEnumerable<Cell> cells, float radius, float foot)
    {
        using var squares = new SKPath.OpBuilder();
        foreach (var cell in cells)
        {
            using var one = new SKPathBuilder();
            var place = Square(cell);
            one.AddRect(place with { Bottom = place.Bottom + foot });
            using var square = one.Detach();
            squares.Add(square, SKPathOp.Union);
        }
        using var joined = new SKPath();
        if (!squares.Resolve(joined)) return new SKPath();
        using var round = SKPathEffect.CreateCorner(radius);
        using var paint = new SKPaint { PathEffect = round };
        return paint.GetFillPath(joined) ?? new SKPath();
    }

    /// <summary>Returns a smooth closed curve near these points of the world. It passes through the midpoints between them.</summary>
    public static SKPath SmoothCurve(IReadOnlyList<Vector2> points)
    {
        var places = points.Select(point => new SKPoint(point.X * Units.PixelsPerUnit, -point.Y * Units.PixelsPerUnit)).ToArray();
        using var shape = new SKPathBuilder();
        shape.MoveTo(Middle(places[^1], places[0]));
        for (var i = 0; i < places.Length; i++) shape.QuadTo(places[i], Middle(places[i], places[(i + 1) % places.Length]));
        shape.Close();
        return shape.Detach();
    }

    /// <summary>Joins the shapes and disposes them.</summary>
    public static SKPath Union(IEnumerable<SKPath> shapes)
    {
        using var union = new SKPath.OpBuilder();
        foreach (var shape in shapes)
        {
            union.Add(shape, SKPathOp.Union);
            shape.Dispose();
        }
        var joined = new SKPath();
        if (!union.Resolve(joined)) joined.Reset();
        return joined;
    }

    /// <summary>Returns the shape without holes smaller than this, in square pixels.</summary>
    public static SKPath FillSmallHoles(SKPath shape, float leastHole)
    {
        using var union = new SKPath.OpBuilder();
        union.Add(shape, SKPathOp.Union);
        using var measure = new SKPathMeasure(shape, true);
        do
        {
            if (Area(measure) >= leastHole) continue;
            using var hole = new SKPathBuilder();
            if (!measure.GetSegment(0, measure.Length, hole, true)) continue;
            hole.Close();
            // The contour can also be a small part of the shape itself. Adding that changes nothing.
            using var patch = hole.Detach();
            union.Add(patch, SKPathOp.Union);
        }
        while (measure.NextContour());
        var filled = new SKPath();
        return union.Resolve(filled) ? filled : new SKPath(shape);
    }

    /// <summary>Returns the shape grown by a margin, or shrunk if it is negative.</summary>
    public static SKPath Offset(SKPath shape, float margin)
    {
        using var pen = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = 2 * MathF.Abs(margin), StrokeJoin = SKStrokeJoin.Round };
        using var rim = pen.GetFillPath(shape);
        return (rim is null ? null : shape.Op(rim, margin > 0 ? SKPathOp.Union : SKPathOp.Difference)) ?? new SKPath(shape);
    }

    /// <summary>Rounds every corner to at least this radius. Much smaller parts disappear.</summary>
    public static SKPath RoundCorners(SKPath shape, float radius)
    {
        using var full = Offset(shape, radius);
        using var thin = Offset(full, -2 * radius);
        return Offset(thin, radius);
    }

    /// <summary>Returns the shape with round corners and an edge that swings in and out. The result is deterministic.</summary>
    public static SKPath AddWobble(SKPath shape, float radius, float reach)
    {
        using var round = SKPathEffect.CreateCorner(radius);
        using var paint = new SKPaint { PathEffect = round };
        using var soft = paint.GetFillPath(shape) ?? new SKPath(shape);
        using var edge = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        using var measure = new SKPathMeasure(soft, true);
        do
        {
            var count = Math.Max(8, (int)(measure.Length / (2 * Step)));
            var (slow, fast) = (MathF.Round(measure.Length / 420), MathF.Round(measure.Length / 170));
            var places = new SKPoint[count];
            for (var i = 0; i < count; i++)
            {
                var share = i / (float)count;
                if (!measure.GetPositionAndTangent(measure.Length * share, out var place, out var tangent)) continue;
                var swing = reach * (0.6f * MathF.Sin(MathF.Tau * slow * share + 1) + 0.4f * MathF.Sin(MathF.Tau * fast * share));
                places[i] = new SKPoint(place.X - tangent.Y * swing, place.Y + tangent.X * swing);
            }
            edge.MoveTo(Middle(places[^1], places[0]));
            for (var i = 0; i < count; i++) edge.QuadTo(places[i], Middle(places[i], places[(i + 1) % count]));
            edge.Close();
        }
        while (measure.NextContour());
        return edge.Detach();
    }

    /// <summary>Returns the empty cells that are enclosed on all sides, such as a pool.</summary>
    public static IEnumerable<Cell> Holes(IReadOnlySet<Cell> cells)
    {
        var (left, right) = (cells.Min(cell => cell.X) - 1, cells.Max(cell => cell.X) + 1);
        var (low, high) = (cells.Min(cell => cell.Y) - 1, cells.Max(cell => cell.Y) + 1);
        var outside = new HashSet<Cell> { new(left, low) };
        var open = new Queue<Cell>(outside);
        while (open.TryDequeue(out var cell))
        {
            foreach (var side in NeighbourOffsets.Sides)
            {
                var next = cell + side;
                if (next.X >= left && next.X <= right && next.Y >= low && next.Y <= high && !cells.Contains(next) && outside.Add(next))
                    open.Enqueue(next);
            }
        }
        for (var y = low; y <= high; y++)
        {
            for (var x = left; x <= right; x++)
            {
                if (!outside.Contains(new(x, y)) && !cells.Contains(new(x, y))) yield return new(x, y);
            }
        }
    }

    /// <summary>
    /// Returns lines along the edges of a shape, in world units, with the shape on their right. Each begins where another ends.
    /// </summary>
    public static IEnumerable<Line> TraceEdges(SKPath shape)
    {
        using var measure = new SKPathMeasure(shape, true);
        do
        {
            var count = (int)(measure.Length / Step);
            if (count < 4 * Softness) continue;
            var places = new Vector2[count];
            for (var i = 0; i < count; i++)
            {
                var place = measure.GetPosition(measure.Length * i / count);
                places[i] = new Vector2(place.X, -place.Y) / Units.PixelsPerUnit;
            }
            places = [.. places.Select((_, i) => Smooth(places, i))];
            if (!IsOnRight(shape, places)) Array.Reverse(places);
            var pieces = count / MaxPoints + 1;
            for (var piece = 0; piece < pieces; piece++)
            {
                var (start, end) = (count * piece / pieces, count * (piece + 1) / pieces);
                yield return new Line([.. Enumerable.Range(start, end - start + 1).Select(i => new AnchorPoint(places[i % count]))]);
            }
        }
        while (measure.NextContour());
    }

    /// <summary>Returns the approximate area inside the contour.</summary>
    private static float Area(SKPathMeasure line)
    {
        var count = Math.Max(3, (int)(line.Length / Step));
        var (area, before) = (0f, line.GetPosition(0));
        for (var i = 1; i <= count; i++)
        {
            var place = line.GetPosition(line.Length * (i % count) / count);
            area += before.X * place.Y - place.X * before.Y;
            before = place;
        }
        return MathF.Abs(area) / 2;
    }

    private static SKPoint Middle(SKPoint a, SKPoint b) => new((a.X + b.X) / 2, (a.Y + b.Y) / 2);

    private static Vector2 Smooth(Vector2[] places, int index)
    {
        var (sum, weights) = (Vector2.Zero, 0);
        for (var i = -Softness; i <= Softness; i++)
        {
            var weight = Softness + 1 - Math.Abs(i);
            sum += places[(index + i + places.Length) % places.Length] * weight;
            weights += weight;
        }
        return sum / weights;
    }

    private static bool IsOnRight(SKPath shape, Vector2[] places)
    {
        var inside = 0;
        // Sample a few points to find out on which side of the line the shape lies.
        for (var i = 0; i < places.Length; i += 1 + places.Length / 16)
        {
            var tangent = Vector2.Normalize(places[(i + 1) % places.Length] - places[i]);
            var right = (places[i] + new Vector2(tangent.Y, -tangent.X) * 0.1f) * Units.PixelsPerUnit;
            inside += shape.Contains(right.X, -right.Y) ? 1 : -1;
        }
        return inside > 0;
    }
}
