using System.Numerics;

namespace Pawnhollow;

/// <summary>Draws the knight's way: two cells straight on, then one to the side. Two ways with the same beginning share it.</summary>
public sealed class KnightMovesHighlight : BoardHighlighter
{
    /// <summary>The corner of the way, and where it can lead from there.</summary>
    private static readonly (Cell Corner, Cell[] Ends)[] Ways =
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
        foreach (var (corner, ends) in Ways)
        {
            var open = cells.FindAll(cell => Array.Exists(ends, end => (piece.Cell + end).Centre == cell.Place));
            if (open.Count == 0) continue;
            var turn = (piece.Cell + corner).Centre;
            AddLeg(markers, piece.Cell.Centre, turn);
            foreach (var end in open) AddSpot(markers, SpotOf(end), Lift(end, end.Place), SpotColor, AddLeg(markers, turn, end.Place));
        }
        foreach (var cell in cells) AddPrey(markers, cell);
        return markers;
    }

    /// <summary>Returns in which direction it leads.</summary>
    private float AddLeg(List<BoardHighlightInfo> markers, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        // A link is drawn to the left of its place, so it looks back.
        AddLink(markers, Link, from, way.Length(), LinkColor, angle + 180);
        return angle;
    }
}
