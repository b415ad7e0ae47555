using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Layout for knights: draws the L-shaped path, two cells straight and one to the side. Paths with the same start share that line.
/// </summary>
public sealed class KnightMovesHighlight : BoardHighlighter
{
    /// <summary>Corner of each path, with the cells that can be reached from there.</summary>
    private static readonly (Cell Corner, Cell[] Ends)[] Paths =
    [
        (new(0, 2), [new(-1, 2), new(1, 2)]),
        (new(0, -2), [new(-1, -2), new(1, -2)]),
        (new(-2, 0), [new(-2, 1), new(-2, -1)]),
        (new(2, 0), [new(2, 1), new(2, -1)]),
    ];

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        var cells = Reach(piece, board, AttackPattern, forbidden);
        foreach (var (corner, ends) in Paths)
        {
            var open = cells.FindAll(cell => Array.Exists(ends, end => (piece.Cell + end).Centre == cell.Centre));
            if (open.Count == 0) continue;
            var turn = (piece.Cell + corner).Centre;
            AddLeg(markers, piece.Cell.Centre, turn);
            foreach (var end in open) AddSpot(markers, SpotOf(end), Lift(end, end.Centre), SpotColor, AddLeg(markers, turn, end.Centre));
        }
        foreach (var cell in cells) AddPrey(markers, cell);
        return markers;
    }

    /// <summary>Adds a line and returns its direction, in degrees.</summary>
    private float AddLeg(List<BoardHighlightInfo> markers, Vector2 from, Vector2 to)
    {
        var line = to - from;
        var angle = MathF.Atan2(line.Y, line.X) * 180 / MathF.PI;
        // Turn the link around: it is drawn to the left of its position.
        AddLink(markers, Link, from, line.Length(), LinkColor, angle + 180);
        return angle;
    }
}
