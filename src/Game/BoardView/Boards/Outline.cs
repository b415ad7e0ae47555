namespace Pawnhollow;

/// <summary>Follows the edges of land round its squares, with the land on the right. A lake has an outline of its own.</summary>
public static class Outline
{
    /// <summary>From the lower left corner of a square: where each of its sides begins, where it leads, and who must not be land there.</summary>
    private static readonly (Cell Start, Cell Way, Cell Outside)[] Sides =
    [
        (new(0, 0), new(0, 1), new(-1, 0)), (new(0, 1), new(1, 0), new(0, 1)),
        (new(1, 1), new(0, -1), new(1, 0)), (new(1, 0), new(-1, 0), new(0, -1)),
    ];

    /// <summary>One closed line for each piece of land, and a square that lies on it.</summary>
    /// <param name="land">The squares.</param>
    /// <param name="radius">Of the corners.</param>
    /// <param name="depth">How much lower the land ends where it faces the child.</param>
    public static IEnumerable<(Line Line, Cell Cell)> Around(IReadOnlySet<Cell> land, float radius, float depth)
    {
        var ways = new Dictionary<(Cell Corner, Cell Way), Cell>();
        foreach (var cell in land)
        {
            foreach (var (start, way, outside) in Sides)
            {
                if (!land.Contains(cell + outside)) ways[(cell + start, way)] = cell;
            }
        }
        while (ways.Count > 0)
        {
            var points = new List<AnchorPoint>();
            var ((corner, way), square) = ways.First();
            while (ways.Remove((corner, way)))
            {
                corner += way;
                // Where two squares touch, the line stays with the one that it follows.
                var next = Array.Find([new(way.Y, -way.X), way, new(-way.Y, way.X)], turn => ways.ContainsKey((corner, turn)));
                var isLower = way.X < 0 || next.X < 0;
                // In a bay the corner is rounder, so that what follows the line further out doesn't cross itself.
                var isBay = next == new Cell(-way.Y, way.X);
                var place = corner.Corner - new System.Numerics.Vector2(0, isLower ? depth : 0);
                if (next != way) points.Add(new AnchorPoint(place, (isBay ? 1.6f : 1) * radius * MathF.Sqrt(2)));
                way = next;
            }
            yield return (new Line(points, true), square);
        }
    }
}
