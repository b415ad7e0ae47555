/*
 * Checks the geometry of lines: the point and left normal at a fraction of the length, the
 * rounding of corners, the shore traced around cells and the water enclosed by them. The first two
 * tests use the same right-angled path, and Near compares their vectors with a tolerance of 0.001.
 */
using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class LineTests
{
    private static readonly AnchorPoint[] Corner = [new(new(0, 0)), new(new(10, 0)), new(new(10, 10))];

    [Theory]
    [InlineData(false, 20, 0.25f, 5, 0, 0, 1)]
    [InlineData(false, 20, 0.75f, 10, 5, -1, 0)]
    [InlineData(true, 34.1421f, 0.9f, 2.4142f, 2.4142f, 0.7071f, -0.7071f)]
    public void Line_returns_point_and_left_normal_at_given_fraction(
        bool closed, float length, float t, float x, float y, float normalX, float normalY)
    {
        // Closing adds the diagonal of 14.1421 to the two edges of 10. Fraction 0.9 is then
        // 30.7279 along the line, which is 10.7279 down the diagonal from (10, 10), at 2.4142 on
        // both axes.
        var line = new Line(Corner, closed);
        Assert.Equal(length, line.Length, 0.001f);
        var (point, normal) = line.GetPointOnLine(t);
        Near(new(x, y), point);
        Near(new(normalX, normalY), normal);
    }

    /// <summary>The arc touches both edges, and its normals turn with it.</summary>
    [Theory]
    [InlineData(1, 0.70711f)]
    [InlineData(100, 10)]
    public void Line_corner_radius_is_limited_by_adjacent_edges(float strength, float radius)
    {
        var line = new Line([Corner[0], Corner[1] with { SmoothStrength = strength }, Corner[2]]);
        // The arc takes one radius from each edge and adds a quarter circle. With strength 100 the
        // radius stops at the edge length 10, which leaves a pure arc of 15.708.
        Assert.Equal(20 - 2 * radius + MathF.PI / 2 * radius, line.Length, 0.001f);
        var (point, normal) = line.GetPointOnLine(0.5f);
        var centre = new Vector2(10 - radius, radius);
        Near(centre + Vector2.Normalize(new(1, -1)) * radius, point);
        Near(Vector2.Normalize(new(-1, 1)), normal);
    }

    /// <summary>The water is drawn along these lines, so there must be no gap, not even between two of them.</summary>
    [Fact]
    public void Shore_lines_form_smooth_ring_with_normals_to_water()
    {
        HashSet<Cell> island = [.. Enumerable.Range(0, 20).Select(x => new Cell(x, 0)), new(1, 1)];
        using var land = PathGeometry.FromCells(island, 22, 0);
        var lines = PathGeometry.TraceEdges(land).ToArray();
        Assert.True(lines.Length > 1);
        // Starting from the end of the last line makes the first comparison check that the ring
        // closes.
        var before = lines[^1].GetPointOnLine(1).Point;
        foreach (var line in lines)
        {
            // 1/256 is exact in binary, so t reaches exactly 1 and the end of each line is tested
            // too.
            for (var t = 0f; t <= 1; t += 1 / 256f)
            {
                var (point, normal) = line.GetPointOnLine(t);
                Assert.InRange(Vector2.Distance(before, point), 0, line.Length / 200);
                Assert.DoesNotContain(Cell.At(point + normal * 0.15f), island);
                Assert.Contains(Cell.At(point - normal * 0.15f), island);
                before = point;
            }
        }
    }

    /// <summary>An octopus can sit in such a pool. A bay is open to the sea and does not count.</summary>
    [Fact]
    public void PathGeometry_finds_water_enclosed_by_land()
    {
        var land = new HashSet<Cell>();
        // Fills a 4 x 4 block. Of the cells removed next, (1, 1) and (1, 2) form the pool, while
        // (3, 2) lies on the rim and is the bay.
        for (var i = 0; i < 16; i++) land.Add(new(i % 4, i / 4));
        land.ExceptWith([new(1, 1), new(1, 2), new(3, 2)]);
        Assert.Equal([new Cell(1, 1), new Cell(1, 2)], PathGeometry.Holes(land));
    }

    private static void Near(Vector2 expected, Vector2 actual) => Assert.InRange(Vector2.Distance(expected, actual), 0, 0.001f);
}
