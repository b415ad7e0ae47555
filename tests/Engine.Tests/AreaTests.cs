using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class AreaTests
{
    [Fact]
    public void Area_contains_points_inside_and_on_its_edge()
    {
        Assert.Equal("yes yes no", Ask(Area.Box(2, 1, new(5, 5)), new(4, 4.5f), new(5.5f, 5), new(5, 5.6f)));
        Assert.Equal("yes no yes", Ask(Area.Circle(1), new(0, 1), new(0.8f, 0.8f), new(0.6f, 0.6f)));
        var cells = Area.Cells(new HashSet<Cell> { new(0, 0), new(2, 3) });
        Assert.Equal("yes no no", Ask(cells, new(2.9f, 3.5f), new(2.9f, 3.6f), new(1, 0)));
        Assert.Equal(new SKRect(0, 0, 3, 3.6f), cells.Bounds);
    }

    private static string Ask(Area area, params Vector2[] points) =>
        string.Join(' ', points.Select(point => area.Contains(point) ? "yes" : "no"));
}
