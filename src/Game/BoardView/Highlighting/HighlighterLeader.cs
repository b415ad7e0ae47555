using System.Numerics;

namespace Pawnhollow;

/// <summary>Layout for the player's piece. Pawns and knights have layouts of their own.</summary>
public sealed class HighlighterLeader : BoardHighlighter
{
    public PawnMovesHighlight PawnMoves { get; init; } = new();

    public KnightMovesHighlight KnightMoves { get; init; } = new();

    /// <summary>Marker below the piece itself, as a sign that it is its turn.</summary>
    public BoardObjectTile? TurnMarker { get; init; }

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        Add(markers, TurnMarker, piece.Cell.Centre);
        if (piece.PieceName is "p" or "n")
        {
            BoardHighlighter own = piece.PieceName == "p" ? PawnMoves : KnightMoves;
            return [.. markers, .. own.ComputeCells(piece, board, hideFreeCells: false, forbidden)];
        }
        var cells = Reach(piece, board, attacks: false, forbidden);
        // A piece that only reaches the cells beside it needs no links.
        var hasLinks = cells.Exists(cell => !cell.IsBeside);
        var linked = cells.Select(cell => cell.Cell).Append(piece.Cell).ToHashSet();
        foreach (var cell in cells)
        {
            AddNewBoard(markers, cell);
            // End the link to a capture on a diagonal before the piece, which would hide it.
            var place = cell is { IsDiagonal: true, IsEatable: true } ? cell.Before(0.5f) : cell.Centre;
            if (!hideFreeCells)
            {
                if (!cell.IsOutside && cell.Prey is null) Add(markers, SpotOf(cell), Lift(cell, place), cell.Angle);
                if (hasLinks)
                {
                    AddStepLink(markers, cell, place);
                    // Continue the line across cells that the piece can cross but not stop on.
                    foreach (var crossed in cell.CellsBetween.TakeWhile(linked.Add).Select(one => new MarkedCell(piece, board, one)))
                        AddStepLink(markers, crossed, crossed.Centre);
                }
            }
            AddPrey(markers, cell);
            if (!hideFreeCells && cell.HasObject) Add(markers, FreeCellOver, Lift(cell, place), cell.Angle);
        }
        return markers;
    }

    private void AddStepLink(List<BoardHighlightInfo> markers, MarkedCell cell, Vector2 place) =>
        Add(markers, Link, place, cell.Angle, cell.StepLength);
}
