using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Layout for knights: draws the L-shaped path, two cells straight and one to the side. Paths with the same start share that line.
/// </summary>
public sealed class KnightMovesHighlight : BoardHighlighter
{
    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        var cells = Reach(piece, board, AttackPattern, forbidden);
        foreach (var path in cells.GroupBy(cell => FindCorner(piece.Cell, cell.Cell)))
        {
            var corner = path.Key.Centre;
            AddLeg(markers, piece.Cell.Centre, corner);
            foreach (var end in path)
            {
                var angle = AddLeg(markers, corner, end.Centre);
                if (HasSpot(end)) AddSpot(markers, SpotOf(end), Lift(end, end.Centre), angle);
            }
        }
        foreach (var cell in cells) AddPrey(markers, cell);
        return markers;
    }

    /// <summary>The cell at which the path turns: the longer leg comes first.</summary>
    private static Cell FindCorner(Cell from, Cell to) => Math.Abs(to.X - from.X) > Math.Abs(to.Y - from.Y) ? new(to.X, from.Y) : new(from.X, to.Y);

    /// <summary>Adds a line and returns its direction, in degrees.</summary>
    private float AddLeg(List<BoardHighlightInfo> markers, Vector2 from, Vector2 to)
    {
        var line = to - from;
        var angle = MathF.Atan2(line.Y, line.X) * 180 / MathF.PI;
        // Turn the link around: it is drawn to the left of its position.
        AddLink(markers, Link, from, line.Length(), angle + 180);
        return angle;
    }
}
