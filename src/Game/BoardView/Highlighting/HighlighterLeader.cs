using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Marks the moves of the child's own piece. The spots keep a little off the middle of the cells, so that neither the piece
/// nor one that can be taken hides them. Pawns and knights have ways of their own.
/// </summary>
public sealed class HighlighterLeader : BoardHighlighter
{
    public PawnMovesHighlight PawnMoves { get; init; } = new();

    public KnightMovesHighlight KnightMoves { get; init; } = new();

    /// <summary>How far before the middle of their cells the spots lie, in units.</summary>
    public float Lead { get; init; } = 0.1f;

    /// <summary>Whether there is a way also for a piece that only goes to the cells beside it.</summary>
    public bool LinksSteps { get; init; } = true;

    /// <summary>Below the piece itself: it is its turn.</summary>
    public BoardObjectTile? Own { get; init; }

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        AddSpot(markers, Own, piece.Cell.Centre, SpotColor, 0);
        if (piece.PieceName is "p" or "n")
        {
            BoardHighlighter own = piece.PieceName == "p" ? PawnMoves : KnightMoves;
            return [.. markers, .. own.ComputeCells(piece, board, hideFreeCells: false, forbidden)];
        }
        var cells = Reach(piece, board, AttackPattern, forbidden);
        var hasWay = LinksSteps || cells.Exists(cell => !cell.IsBeside);
        var linked = cells.Select(cell => cell.Cell).Append(piece.Cell).ToHashSet();
        foreach (var cell in cells)
        {
            AddNewBoard(markers, cell);
            var spot = cell.IsDiagonal ? cell.Before(cell.IsEatable ? 0.5f : Lead)
                : !cell.IsOrthogonal ? cell.Place
                : cell.Prey is not null ? cell.Before(0.4f)
                : cell.Before(cell.IsBehindSomebody ? 0 : Lead);
            if (!hideFreeCells)
            {
                if (!cell.IsOutside && HasSpot(cell))
                    AddSpot(markers, SpotOf(cell), Lift(cell, spot), SpotColor, cell.Angle);
                if (hasWay)
                {
                    AddWay(markers, cell, spot);
                    // Where it flies over something, and can't stop, the way goes on.
                    foreach (var crossed in cell.Crossed.TakeWhile(linked.Add).Select(one => new MarkedCell(piece, board, one)))
                        AddWay(markers, crossed, crossed.Before(Lead));
                }
            }
            AddPrey(markers, cell);
            if (!hideFreeCells && cell.IsOverSomething) AddSpot(markers, FreeCellOver, Lift(cell, spot), SpotColor, cell.Angle);
        }
        return markers;
    }

    private void AddWay(List<BoardHighlightInfo> markers, MarkedCell cell, Vector2 spot) =>
        AddLink(markers, Link, cell.IsDiagonal ? spot : cell.Place, cell.StepLength, LinkColor, cell.Angle);
}
