namespace Pawnhollow;

/// <summary>Layout for pawns, which move and capture on different cells.</summary>
public sealed class PawnMovesHighlight : BoardHighlighter
{
    /// <summary>Marker on a cell that the pawn attacks.</summary>
    public BoardObjectTile? Arrow { get; init; }

    public BoardObjectTile? ArrowOver { get; init; }

    /// <summary>Link to an attacked cell without a piece to capture. The pawn can't go there now.</summary>
    public BoardObjectTile? LinkDotted { get; init; }

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        foreach (var cell in Reach(piece, board, attacks: false, forbidden)) Mark(markers, cell, 0.5f, SpotOf(cell), FreeCellOver, Link);
        foreach (var cell in Reach(piece, board, attacks: true, forbidden))
        {
            if (cell.IsEatable) Mark(markers, cell, 0.5f, Arrow, ArrowOver, Link);
            else Mark(markers, cell, 0.1f, Arrow, ArrowOver, LinkDotted);
        }
        return markers;
    }

    /// <param name="markers">Receives the markers.</param>
    /// <param name="cell">The cell to mark.</param>
    /// <param name="before">Distance of the markers before the centre of a diagonal cell, in units.</param>
    /// <param name="spot">Marker on a cell without a piece to capture.</param>
    /// <param name="over">Second marker on a cell with an object that hides the first one.</param>
    /// <param name="link">Line to the cell.</param>
    private void Mark(
        List<BoardHighlightInfo> markers, MarkedCell cell, float before, BoardObjectTile? spot, BoardObjectTile? over, BoardObjectTile? link)
    {
        var place = cell.IsDiagonal ? cell.Before(before) : cell.Centre;
        if (cell.Prey is null) Add(markers, spot, Lift(cell, place), cell.Angle);
        Add(markers, link, place, cell.Angle);
        AddNewBoard(markers, cell);
        AddPrey(markers, cell);
        if (cell.HasObject) Add(markers, over, Lift(cell, place), cell.Angle);
    }
}
