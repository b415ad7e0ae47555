using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Computes the move markers of a piece. Subclasses define the layout; markers without a tile are not shown.</summary>
public abstract class BoardHighlighter
{
    /// <summary>Marker on a reachable cell.</summary>
    public BoardObjectTile? FreeCell { get; init; }

    /// <summary>
    /// Second marker on a cell with an object that hides <see cref="FreeCell"/>, such as a trap. It is drawn on top of that object.
    /// </summary>
    public BoardObjectTile? FreeCellOver { get; init; }

    /// <summary>Replaces <see cref="FreeCell"/> on a cell with an item. It surrounds the item instead of hiding it.</summary>
    public BoardObjectTile? FreeCellRound { get; init; }

    /// <summary>Line to a reachable cell, drawn from its position to the left, one unit long.</summary>
    public BoardObjectTile? Link { get; init; }

    /// <summary>Marker below a piece that can be captured.</summary>
    public BoardObjectTile? AttackableCell { get; init; }

    /// <summary>Marker on a piece that can be captured, for when <see cref="AttackableCell"/> is hidden.</summary>
    public BoardObjectTile? MarkerOnPrey { get; init; }

    /// <summary>Marker on a cell that belongs to another board.</summary>
    public BoardObjectTile? NewBoard { get; init; }

    /// <summary>Marks the cells that the piece attacks, in place of those to which it can move.</summary>
    public bool AttackPattern { get; init; }

    /// <summary>Makes <see cref="AttackableCell"/> markers pulse.</summary>
    public bool BlinkAttack { get; init; }

    /// <summary>Whether cells with a piece that can be captured also get the marker <see cref="FreeCell"/>.</summary>
    public bool SpotAtPrey { get; init; } = true;

    /// <summary>Scale of the markers on free cells.</summary>
    public float SpotRadius { get; init; } = 1;

    /// <summary>Raises the markers behind a piece by this many units, so that its head does not hide them.</summary>
    public float LiftAbove { get; init; }

    /// <summary>Scale of the links across their length.</summary>
    public float LinkWidth { get; init; } = 1;

    /// <summary>Tint of the markers on free cells, multiplied with the colours of their pictures.</summary>
    public SKColor SpotColor { get; init; } = SKColors.White;

    /// <summary>Tint of the links.</summary>
    public SKColor LinkColor { get; init; } = SKColors.White;

    /// <summary>Returns all markers for a piece, in drawing order.</summary>
    /// <param name="piece">The piece whose moves are shown.</param>
    /// <param name="board">The board on which it moves.</param>
    /// <param name="hideFreeCells">Omits the markers of free cells, so that the player must find the path without help. Pawns and knights keep
    /// them.</param>
    /// <param name="forbidden">Cells to leave out although the piece's own rules allow them.</param>
    public abstract IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null);

    /// <summary>
    /// Returns the cells that the piece can reach or, with <paramref name="attacks"/>, only those that it attacks. Leaves out the forbidden ones.
    /// </summary>
    private protected static List<MarkedCell> Reach(BoardPiece piece, Board board, bool attacks, IReadOnlySet<Cell>? forbidden) =>
    [
        .. (attacks ? piece.ComputeAttacks(board) : piece.ComputeMoves(board)).Distinct()
            .Where(cell => forbidden?.Contains(cell) != true)
            .Select(cell => new MarkedCell(piece, board, cell)),
    ];

    private protected bool HasSpot(MarkedCell cell) => SpotAtPrey || cell.Prey is null;

    private protected BoardObjectTile? SpotOf(MarkedCell cell) => cell.HasItem ? FreeCellRound ?? FreeCell : FreeCell;

    /// <summary>Raises a marker above the head that hides the cell; else it would seem to belong to the piece in front.</summary>
    private protected Vector2 Lift(MarkedCell cell, Vector2 spot)
    {
        var above = cell.IsPartlyHidden ? LiftAbove : 0;
        if (cell.MarkerHeight is { } height) above = cell.IsPartlyHidden ? Math.Max(above, height) : height;
        return spot + new Vector2(0, above);
    }

    private protected void AddSpot(List<BoardHighlightInfo> markers, BoardObjectTile? tile, Vector2 place, float angle = 0, SKColor? color = null) =>
        Add(markers, tile, place, new Vector2(SpotRadius), color ?? SpotColor, angle);

    private protected void AddLink(
        List<BoardHighlightInfo> markers, BoardObjectTile? tile, Vector2 place, float length, float angle, SKColor? color = null) =>
        Add(markers, tile, place, new Vector2(length, LinkWidth), color ?? LinkColor, angle);

    private protected void AddNewBoard(List<BoardHighlightInfo> markers, MarkedCell cell)
    {
        if (cell.IsOutside) Add(markers, NewBoard, Lift(cell, cell.Centre));
    }

    private protected void AddPrey(List<BoardHighlightInfo> markers, MarkedCell cell)
    {
        if (cell.Prey is null) return;
        Add(markers, AttackableCell, cell.Centre, blink: BlinkAttack);
        if (cell.AreFeetHidden) Add(markers, MarkerOnPrey, cell.Centre);
    }

    private static void Add(List<BoardHighlightInfo> markers, BoardObjectTile? tile, Vector2 place, Vector2? scale = null, SKColor? color = null,
        float angle = 0, bool blink = false)
    {
        if (tile is not null) markers.Add(new BoardHighlightInfo(tile, place, scale ?? Vector2.One, color ?? SKColors.White, angle, blink));
    }
}
