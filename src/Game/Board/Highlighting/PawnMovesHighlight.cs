using SkiaSharp;

namespace Pawnhollow;

/// <summary>Marks where a pawn walks and where it takes, which are different cells.</summary>
public sealed class PawnMovesHighlight : BoardHighlighter
{
    /// <summary>On a cell that the pawn threatens.</summary>
    public BoardObjectTile? Arrow { get; init; }

    public BoardObjectTile? ArrowOver { get; init; }

    /// <summary>The way to a cell that is open only if somebody stands there.</summary>
    public BoardObjectTile? LinkDotted { get; init; }

    public SKColor AtkSpotColor { get; init; } = SKColors.White;

    public SKColor AtkLinkColor { get; init; } = SKColors.White;

    public bool MovePattern { get; init; }

    /// <summary>Also marks cells of other boards.</summary>
    public bool DisplayNewBoard { get; init; }

    public bool UseDottedLinks { get; init; }

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(BoardPiece piece, Board board, bool hideFreeCells = false)
    {
        var markers = new List<BoardHighlightInfo>();
        if (MovePattern)
        {
            foreach (var cell in Reach(piece, board, false)) Mark(markers, cell, 0.5f, FreeCell, FreeCellOver, SpotColor, Link, LinkColor);
        }
        if (AttackPattern)
        {
            foreach (var cell in Reach(piece, board, true))
                Mark(markers, cell, cell.IsEatable ? 0.5f : 0.1f, Arrow, ArrowOver, AtkSpotColor, UseDottedLinks && !cell.IsEatable ? LinkDotted : Link, AtkLinkColor);
        }
        return markers;
    }

    /// <param name="markers">To which they are added.</param>
    /// <param name="cell">What to mark.</param>
    /// <param name="before">How far before the middle of a cell that lies slantwise.</param>
    /// <param name="spot">The marker of the cell.</param>
    /// <param name="over">The same where something lies that minds who stops on it.</param>
    /// <param name="spotColor">The colour of both.</param>
    /// <param name="link">The way there.</param>
    /// <param name="linkColor">Its colour.</param>
    private void Mark(List<BoardHighlightInfo> markers, MarkedCell cell, float before,
        BoardObjectTile? spot, BoardObjectTile? over, SKColor spotColor, BoardObjectTile? link, SKColor linkColor)
    {
        var place = cell.IsDiagonal ? cell.Before(before) : cell.Place;
        if (!cell.IsOutside || DisplayNewBoard)
        {
            if (HasSpot(cell)) AddSpot(markers, spot, place, spotColor, cell.Angle);
            AddLink(markers, link, place, 1, linkColor, cell.Angle);
            AddNewBoard(markers, cell);
        }
        AddPrey(markers, cell);
        if (cell.IsOverSomething) AddSpot(markers, over, place, spotColor, cell.Angle);
    }
}
