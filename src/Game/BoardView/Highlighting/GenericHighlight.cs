namespace Pawnhollow;

/// <summary>Layout for any piece: marks the centre of each reachable cell.</summary>
public sealed class GenericHighlight : BoardHighlighter
{
    /// <summary>Shows the cells that the piece attacks, not those where it can go.</summary>
    public bool AttackPattern { get; init; }

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        foreach (var cell in Reach(piece, board, AttackPattern, forbidden))
        {
            Add(markers, FreeCell, Lift(cell, cell.Centre));
            Add(markers, Link, cell.Centre, cell.Angle, cell.StepLength);
            AddNewBoard(markers, cell);
            AddPrey(markers, cell);
            if (cell.HasObject) Add(markers, FreeCellOver, Lift(cell, cell.Centre));
        }
        return markers;
    }
}
