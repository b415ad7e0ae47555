using SkiaSharp;

namespace Pawnhollow;

/// <summary>Marks where a pawn walks and where it takes, which are different cells.</summary>
public sealed class PawnMovesHighlight : BoardHighlighter
{
    /// <summary>On a cell that the pawn threatens.</summary>
    public BoardObjectTile? Arrow { get; init; }

    public BoardObjectTile? ArrowOver { get; init; }

    /// <summary>The way to a cell that is open only if an enemy stands there.</summary>
    public BoardObjectTile? LinkDotted { get; init; }

    public SKColor AtkSpotColor { get; init; } = SKColors.White;

    public SKColor AtkLinkColor { get; init; } = SKColors.White;

    public bool MovePattern { get; init; }

    /// <summary>Also marks cells of other boards.</summary>
    public bool DisplayNewBoard { get; init; }

    public bool UseDottedLinks { get; init; }

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        if (MovePattern)
        {
            var look = new Look(FreeCell, FreeCellOver, SpotColor, Link, LinkColor);
            foreach (var cell in Reach(piece, board, attacks: false, forbidden)) Mark(markers, cell, 0.5f, look);
        }
        if (AttackPattern)
        {
            var look = new Look(Arrow, ArrowOver, AtkSpotColor, Link, AtkLinkColor);
            foreach (var cell in Reach(piece, board, attacks: true, forbidden))
            {
                if (cell.IsEatable) Mark(markers, cell, 0.5f, look);
                else Mark(markers, cell, 0.1f, UseDottedLinks ? look with { Link = LinkDotted } : look);
            }
        }
        return markers;
    }

    /// <param name="markers">To which they are added.</param>
    /// <param name="cell">What to mark.</param>
    /// <param name="before">How far before the middle of a cell that lies slantwise.</param>
    /// <param name="look">The tiles and colours.</param>
    private void Mark(List<BoardHighlightInfo> markers, MarkedCell cell, float before, Look look)
    {
        var place = cell.IsDiagonal ? cell.Before(before) : cell.Place;
        if (!cell.IsOutside || DisplayNewBoard)
        {
            if (HasSpot(cell)) AddSpot(markers, look.Spot == FreeCell ? SpotOf(cell) : look.Spot, Lift(cell, place), look.SpotColor, cell.Angle);
            AddLink(markers, look.Link, place, 1, look.LinkColor, cell.Angle);
            AddNewBoard(markers, cell);
        }
        AddPrey(markers, cell);
        if (cell.IsOverSomething) AddSpot(markers, look.Over, Lift(cell, place), look.SpotColor, cell.Angle);
    }

    private sealed record Look(BoardObjectTile? Spot, BoardObjectTile? Over, SKColor SpotColor, BoardObjectTile? Link, SKColor LinkColor);
}
