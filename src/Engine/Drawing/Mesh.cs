using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A triangle mesh that may change in every frame, such as the edge of water. Its points are relative to its object, in world units, y
/// upwards.
/// </summary>
public sealed class Mesh : Visual
{
    /// <summary>Number of triangle corners that are recorded as one draw command.</summary>
    private const int PieceLength = 24;

    private readonly List<(SKRect Box, int Shape)> pieces = [];
    private int recordedVersion = -1;
    private SKPoint[] points = [];
    private SKColor[]? colours;
    private ushort[] triangles = [];
    private SKColor? singleColour = SKColors.White;
    private (ushort[] Corners, SKPoint[] Places)[]? edges;
    private SKRect bounds;

    public int PointCount => points.Length;

    public override SKRect Bounds => bounds;

    /// <summary>Sets three point indices for each triangle, all in the same winding order.</summary>
    public void SetTriangles(ReadOnlySpan<int> corners)
    {
        if (triangles.Length != corners.Length) triangles = new ushort[corners.Length];
        for (var i = 0; i < corners.Length; i++) triangles[i] = checked((ushort)corners[i]);
        edges = null;
        Changed();
    }

    public void SetPoints(ReadOnlySpan<Vector2> places)
    {
        if (points.Length != places.Length) points = new SKPoint[places.Length];
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < places.Length; i++)
        {
            var point = places[i] * new Vector2(Units.PixelsPerUnit, -Units.PixelsPerUnit);
            points[i] = new SKPoint(point.X, point.Y);
            low = Vector2.Min(low, point);
            high = Vector2.Max(high, point);
        }
        bounds = places.Length == 0 ? SKRect.Empty : new SKRect(low.X, low.Y, high.X, high.Y);
        Changed();
    }

    /// <summary>Sets a colour for each point. Between points, the colours are interpolated.</summary>
    public void SetColours(ReadOnlySpan<SKColor> values)
    {
        colours = values.ToArray();
        singleColour = colours.Where(colour => colour.Alpha > 0).Distinct().ToArray() is [var only] ? only : null;
        edges = null;
        Changed();
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        if (triangles.Length == 0) return;
        if (Array.Exists(triangles, corner => corner >= points.Length))
            throw new InvalidOperationException($"A triangle uses point {triangles.Max()}, but there are only {points.Length}, counted from 0.");
        if (colours is not null && colours.Length != points.Length)
            throw new InvalidOperationException($"There are {colours.Length} colours for {points.Length} points; each point needs one.");
        if (canvas is DisplayList displayList)
        {
            Record(displayList);
            return;
        }
        using var paint = new SKPaint { IsAntialias = true, Color = Tint.WithAlpha((byte)(Tint.Alpha * Opacity)) };
        if (singleColour is { } colour && canvas.Context is null)
        {
            // Software rendering fills one path much faster than many triangles, and antialiases its edge.
            using var shape = Outline();
            using var filter = SKColorFilter.CreateBlendMode(colour, SKBlendMode.Modulate);
            paint.ColorFilter = filter;
            canvas.DrawPath(shape, paint);
            return;
        }
        using var vertices = SKVertices.CreateCopy(SKVertexMode.Triangles, points, null, colours, triangles);
        canvas.DrawVertices(vertices, SKBlendMode.Modulate, paint);
    }

    /// <summary>
    /// Records the mesh in pieces, because it can have large bounds and cover little of them, such as a shore around half the window.
    /// </summary>
    private void Record(DisplayList displayList)
    {
        if (recordedVersion != Version) FindPieces();
        foreach (var (box, shape) in pieces) displayList.Record(box, HashCode.Combine(Tint, shape), Opacity);
    }

    private void FindPieces()
    {
        recordedVersion = Version;
        pieces.Clear();
        for (var start = 0; start < triangles.Length; start += PieceLength)
        {
            var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            var shape = new HashCode();
            shape.Add(colours);
            for (var i = start; i < Math.Min(start + PieceLength, triangles.Length); i++)
            {
                var point = new Vector2(points[triangles[i]].X, points[triangles[i]].Y);
                (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
                shape.Add(point);
            }
            pieces.Add((new SKRect(low.X, low.Y, high.X, high.Y), shape.ToHashCode()));
        }
    }

    private SKPath Outline()
    {
        edges ??= FindEdges();
        using var path = new SKPathBuilder { FillType = SKPathFillType.Winding };
        foreach (var (corners, places) in edges)
        {
            for (var i = 0; i < corners.Length; i++) places[i] = points[corners[i]];
            path.AddPoly(places, true);
        }
        return path.Detach();
    }

    /// <summary>
    /// Finds the outline of the mesh, without the triangles at the rim that fade to transparent. An edge that two triangles share is not
    /// part of it.
    /// </summary>
    private (ushort[], SKPoint[])[] FindEdges()
    {
        var sides = new HashSet<(ushort From, ushort To)>();
        foreach (var corners in triangles.Chunk(3).Where(corners => colours is null || corners.All(corner => colours[corner].Alpha > 0)))
        {
            for (var i = 0; i < 3; i++)
            {
                var (from, to) = (corners[i], corners[(i + 1) % 3]);
                if (!sides.Remove((to, from))) sides.Add((from, to));
            }
        }
        var following = sides.GroupBy(side => side.From).ToDictionary(same => same.Key, same => new Stack<ushort>(same.Select(side => side.To)));
        var found = new List<(ushort[], SKPoint[])>();
        foreach (var start in following.Keys)
        {
            var edge = new List<ushort>();
            for (var corner = start; following[corner].TryPop(out var next); corner = next) edge.Add(corner);
            if (edge.Count > 0) found.Add(([.. edge], new SKPoint[edge.Count]));
        }
        return [.. found];
    }
}
