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
            if (HasSpot(cell)) AddSpot(markers, FreeCell, Lift(cell, cell.Centre));
            AddLink(markers, Link, cell.Centre, cell.StepLength, cell.Angle);
            AddNewBoard(markers, cell);
            AddPrey(markers, cell);
            if (cell.HasObject) AddSpot(markers, FreeCellOver, Lift(cell, cell.Centre));
        }
        return markers;
    }
}
