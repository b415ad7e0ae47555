using System.Numerics;

namespace Pawnhollow;

/// <summary>Layout for the player's piece. Pawns and knights have layouts of their own.</summary>
public sealed class HighlighterLeader : BoardHighlighter
{
    public PawnMovesHighlight PawnMoves { get; init; } = new();

    public KnightMovesHighlight KnightMoves { get; init; } = new();

    /// <summary>Distance of the spots before the centre of their cells, in units.</summary>
    public float SpotOffset { get; init; }

    /// <summary>Whether a piece that only reaches the cells beside it gets links too.</summary>
    public bool LinksSteps { get; init; }

    /// <summary>Marker below the piece itself, as a sign that it is its turn.</summary>
    public BoardObjectTile? TurnMarker { get; init; }

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        AddSpot(markers, TurnMarker, piece.Cell.Centre);
        if (piece.PieceName is "p" or "n")
        {
            BoardHighlighter own = piece.PieceName == "p" ? PawnMoves : KnightMoves;
            return [.. markers, .. own.ComputeCells(piece, board, hideFreeCells: false, forbidden)];
        }
        var cells = Reach(piece, board, AttackPattern, forbidden);
        var hasLinks = LinksSteps || cells.Exists(cell => !cell.IsBeside);
        var linked = cells.Select(cell => cell.Cell).Append(piece.Cell).ToHashSet();
        foreach (var cell in cells)
        {
            AddNewBoard(markers, cell);
            var spot = PlaceSpot(cell);
            if (!hideFreeCells)
            {
                if (!cell.IsOutside && HasSpot(cell)) AddSpot(markers, SpotOf(cell), Lift(cell, spot), cell.Angle);
                if (hasLinks)
                {
                    AddStepLink(markers, cell, spot);
                    // Continue the line across cells that the piece can cross but not stop on.
                    foreach (var crossed in cell.CellsBetween.TakeWhile(linked.Add).Select(one => new MarkedCell(piece, board, one)))
                        AddStepLink(markers, crossed, crossed.Before(SpotOffset));
                }
            }
            AddPrey(markers, cell);
            if (!hideFreeCells && cell.HasObject) AddSpot(markers, FreeCellOver, Lift(cell, spot), cell.Angle);
        }
        return markers;
    }

    /// <summary>Returns the place of a spot. It lies farther before a piece that can be captured, which would hide it.</summary>
    private Vector2 PlaceSpot(MarkedCell cell)
    {
        if (cell.IsDiagonal) return cell.Before(cell.IsEatable ? 0.5f : SpotOffset);
        if (!cell.IsOrthogonal) return cell.Centre;
        if (cell.Prey is not null) return cell.Before(0.4f);
        return cell.Before(cell.IsPartlyHidden ? 0 : SpotOffset);
    }

    private void AddStepLink(List<BoardHighlightInfo> markers, MarkedCell cell, Vector2 spot) =>
        AddLink(markers, Link, cell.IsDiagonal ? spot : cell.Centre, cell.StepLength, cell.Angle);
}
