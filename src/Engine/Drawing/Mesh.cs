using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A surface of triangles that may change in every frame, such as the edge of water. Its points lie around its object in
/// units of the world, upwards; each has a colour of its own, or a point of a picture that is stretched over it.
/// </summary>
public sealed class Mesh : Visual
{
    /// <summary>So many corners of triangles are looked at together when one asks what has changed.</summary>
    private const int PieceLength = 24;

    private readonly List<(SKRect Box, int Shape)> pieces = [];
    private int notedVersion = -1;
    private SKPoint[] points = [];
    private SKPoint[]? picturePoints;
    private SKColor[]? colours;
    private ushort[] triangles = [];
    private SKColor? plain = SKColors.White;
    private (ushort[] Corners, SKPoint[] Places)[]? edges;
    private SKRect bounds;

    public int PointCount => points.Length;

    /// <summary>Stretched over the triangles, by the points given with <see cref="SetPicturePoints"/>.</summary>
    public Picture? Picture { get; set; }

    public override SKRect Bounds => bounds;

    /// <summary>Three points for each triangle, by their numbers, and in all of them the same way round.</summary>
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

    /// <summary>One for each point; between them they run into each other.</summary>
    public void SetColours(ReadOnlySpan<SKColor> values)
    {
        colours = values.ToArray();
        plain = colours.Where(colour => colour.Alpha > 0).Distinct().ToArray() is [var only] ? only : null;
        edges = null;
        Changed();
    }

    /// <summary>For each point the place in the picture: 0,0 is its lower left corner, 1,1 the upper right one.</summary>
    public void SetPicturePoints(ReadOnlySpan<Vector2> places)
    {
        picturePoints = new SKPoint[places.Length];
        for (var i = 0; i < places.Length; i++) picturePoints[i] = new SKPoint(places[i].X, 1 - places[i].Y);
        Changed();
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        if (triangles.Length == 0) return;
        if (Array.Exists(triangles, corner => corner >= points.Length))
            throw new InvalidOperationException($"A triangle asks for point {triangles.Max()}; there are {points.Length}, counted from 0.");
        Check(colours?.Length, "colours");
        Check(picturePoints?.Length, "picture points");
        if (canvas is DisplayList displayList)
        {
            Note(displayList);
            return;
        }
        using var paint = new SKPaint { IsAntialias = true, Color = Tint.WithAlpha((byte)(Tint.Alpha * Opacity)) };
        if (Picture is null || picturePoints is null)
        {
            if (plain is { } colour && canvas.Context is null)
            {
                // A processor fills one shape much faster than many triangles, and smooths its edge by itself.
                using var shape = Outline();
                using var filter = SKColorFilter.CreateBlendMode(colour, SKBlendMode.Modulate);
                paint.ColorFilter = filter;
                canvas.DrawPath(shape, paint);
                return;
            }
            using var coloured = SKVertices.CreateCopy(SKVertexMode.Triangles, points, null, colours, triangles);
            canvas.DrawVertices(coloured, SKBlendMode.Modulate, paint);
            return;
        }
        var image = Picture.At(canvas.TotalMatrix.Size).Image;
        var onImage = Array.ConvertAll(picturePoints, point => new SKPoint(point.X * image.Width, point.Y * image.Height));
        using var shader = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Linear));
        paint.Shader = shader;
        using var covered = SKVertices.CreateCopy(SKVertexMode.Triangles, points, onImage, colours, triangles);
        canvas.DrawVertices(covered, SKBlendMode.Modulate, paint);
    }

    /// <summary>Piece by piece: a shore that swells reaches round half the window, and covers little of it.</summary>
    private void Note(DisplayList displayList)
    {
        if (notedVersion != Version) FindPieces();
        var look = HashCode.Combine(Picture, Tint);
        foreach (var (box, shape) in pieces) displayList.Record(box, HashCode.Combine(look, shape), Opacity);
    }

    private void FindPieces()
    {
        notedVersion = Version;
        pieces.Clear();
        var look = HashCode.Combine(colours, picturePoints);
        for (var start = 0; start < triangles.Length; start += PieceLength)
        {
            var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            var shape = new HashCode();
            shape.Add(look);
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

    /// <summary>The lines around the whole, without the rim in which it fades. What two triangles share lies inside.</summary>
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
        var ways = sides.GroupBy(side => side.From).ToDictionary(same => same.Key, same => new Stack<ushort>(same.Select(side => side.To)));
        var found = new List<(ushort[], SKPoint[])>();
        foreach (var start in ways.Keys)
        {
            var edge = new List<ushort>();
            for (var corner = start; ways[corner].TryPop(out var next); corner = next) edge.Add(corner);
            if (edge.Count > 0) found.Add(([.. edge], new SKPoint[edge.Count]));
        }
        return [.. found];
    }

    private void Check(int? count, string what)
    {
        if (count is not null && count != points.Length)
            throw new InvalidOperationException($"There are {count} {what} for {points.Length} points; each point needs one.");
    }
}
