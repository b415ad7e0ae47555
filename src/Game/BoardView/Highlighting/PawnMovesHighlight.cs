using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Layout for pawns, which move and capture on different cells. Marks both, unless <see cref="MovePattern"/> or
/// <see cref="BoardHighlighter.AttackPattern"/> is false.
/// </summary>
public sealed class PawnMovesHighlight : BoardHighlighter
{
    public PawnMovesHighlight() => AttackPattern = true;

    /// <summary>Marker on a cell that the pawn attacks.</summary>
    public BoardObjectTile? Arrow { get; init; }

    public BoardObjectTile? ArrowOver { get; init; }

    /// <summary>Link to an attacked cell without a piece to capture. The pawn can't go there now.</summary>
    public BoardObjectTile? LinkDotted { get; init; }

    /// <summary>Tint of <see cref="Arrow"/> and <see cref="ArrowOver"/>.</summary>
    public SKColor AtkSpotColor { get; init; } = SKColors.White;

    /// <summary>Tint of the links to attacked cells.</summary>
    public SKColor AtkLinkColor { get; init; } = SKColors.White;

    /// <summary>Marks the cells to which the pawn can move.</summary>
    public bool MovePattern { get; init; } = true;

    /// <summary>Also marks cells of other boards.</summary>
    public bool DisplayNewBoard { get; init; } = true;

    /// <summary>Uses <see cref="LinkDotted"/> for attacked cells without a piece to capture. Otherwise they get the same link as the others.</summary>
    public bool UseDottedLinks { get; init; } = true;

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        var markers = new List<BoardHighlightInfo>();
        if (MovePattern)
        {
            foreach (var cell in Reach(piece, board, attacks: false, forbidden))
                Mark(markers, cell, 0.5f, new MarkerStyle(SpotOf(cell), FreeCellOver, SpotColor, Link, LinkColor));
        }
        if (AttackPattern)
        {
            var style = new MarkerStyle(Arrow, ArrowOver, AtkSpotColor, Link, AtkLinkColor);
            foreach (var cell in Reach(piece, board, attacks: true, forbidden))
            {
                if (cell.IsEatable) Mark(markers, cell, 0.5f, style);
                else Mark(markers, cell, 0.1f, UseDottedLinks ? style with { Link = LinkDotted } : style);
            }
        }
        return markers;
    }

    /// <param name="markers">Receives the markers.</param>
    /// <param name="cell">The cell to mark.</param>
    /// <param name="before">Distance of the markers before the centre of a diagonal cell, in units.</param>
    /// <param name="style">Tiles and colours of the markers.</param>
    private void Mark(List<BoardHighlightInfo> markers, MarkedCell cell, float before, MarkerStyle style)
    {
        var place = cell.IsDiagonal ? cell.Before(before) : cell.Centre;
        if (!cell.IsOutside || DisplayNewBoard)
        {
            if (HasSpot(cell)) AddSpot(markers, style.Spot, Lift(cell, place), cell.Angle, style.SpotColor);
            AddLink(markers, style.Link, place, 1, cell.Angle, style.LinkColor);
            AddNewBoard(markers, cell);
        }
        AddPrey(markers, cell);
        if (cell.HasObject) AddSpot(markers, style.Over, Lift(cell, place), cell.Angle, style.SpotColor);
    }

    private sealed record MarkerStyle(BoardObjectTile? Spot, BoardObjectTile? Over, SKColor SpotColor, BoardObjectTile? Link, SKColor LinkColor);
}
