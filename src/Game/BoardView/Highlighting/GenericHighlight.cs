namespace Pawnhollow;

/// <summary>Layout for any piece: marks the centre of each reachable cell.</summary>
public sealed class GenericHighlight : BoardHighlighter
{
    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        foreach (var cell in Reach(piece, board, AttackPattern, forbidden))
        {
            if (HasSpot(cell)) AddSpot(markers, FreeCell, Lift(cell, cell.Place), SpotColor, 0);
            AddLink(markers, Link, cell.Place, cell.StepLength, LinkColor, cell.Angle);
            AddNewBoard(markers, cell);
            AddPrey(markers, cell);
            if (cell.IsOverSomething) AddSpot(markers, FreeCellOver, Lift(cell, cell.Place), SpotColor, 0);
        }
        return markers;
    }
}
