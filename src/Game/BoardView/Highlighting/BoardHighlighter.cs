using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Chooses the markers that show where a piece can go. Each kind lays them out in its own way; what has no tile isn't shown.
/// </summary>
public abstract class BoardHighlighter
{
    /// <summary>Lies on a cell that can be reached.</summary>
    public BoardObjectTile? FreeCell { get; init; }

    /// <summary>Takes the place of <see cref="FreeCell"/> where something lies that reacts to a piece that stops there.</summary>
    public BoardObjectTile? FreeCellOver { get; init; }

    /// <summary>Takes the place of <see cref="FreeCell"/> round something that lies there to be picked up, and would hide it.</summary>
    public BoardObjectTile? FreeCellRound { get; init; }

    /// <summary>The way there. It is drawn from its place to the left, one unit long.</summary>
    public BoardObjectTile? Link { get; init; }

    /// <summary>Below a piece that can be taken.</summary>
    public BoardObjectTile? AttackableCell { get; init; }

    /// <summary>Is seen on a piece that can be taken, when something hides the mark below it.</summary>
    public BoardObjectTile? WornByPrey { get; init; }

    /// <summary>On a cell that leads into another board.</summary>
    public BoardObjectTile? NewBoard { get; init; }

    /// <summary>Shows what the piece threatens, not where it can go.</summary>
    public bool AttackPattern { get; init; }

    /// <summary>Lets the marks below those who can be taken pulse.</summary>
    public bool BlinkAttack { get; init; }

    /// <summary>Whether there is a spot also before a piece that can be taken.</summary>
    public bool SpotAtPrey { get; init; } = true;

    public float SpotRadius { get; init; } = 1;

    /// <summary>How much higher the spots behind a piece lie, in units, so that no head hides them.</summary>
    public float LiftAbove { get; init; }

    public float LinkWidth { get; init; } = 1;

    public SKColor SpotColor { get; init; } = SKColors.White;

    public SKColor LinkColor { get; init; } = SKColors.White;

    /// <summary>All markers for a piece, in the order in which they are laid down.</summary>
    /// <param name="piece">Whose moves they show.</param>
    /// <param name="board">Where it plays.</param>
    /// <param name="hideFreeCells">The child shall find the way without help.</param>
    /// <param name="forbidden">Cells where it must not go, though its own rules would let it.</param>
    public abstract IReadOnlyList<BoardHighlightInfo> ComputeCells(
        BoardPiece piece, Board board, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null);

    /// <summary>The cells that the piece can reach, or threatens, each once.</summary>
    private protected static List<MarkedCell> Reach(BoardPiece piece, Board board, bool attacks, IReadOnlySet<Cell>? forbidden) =>
    [
        .. (attacks ? piece.ComputeAttacks(board) : piece.ComputeMoves(board)).Distinct()
            .Where(cell => forbidden?.Contains(cell) != true)
            .Select(cell => new MarkedCell(piece, board, cell)),
    ];

    private protected bool HasSpot(MarkedCell cell) => SpotAtPrey || cell.Prey is null;

    private protected BoardObjectTile? SpotOf(MarkedCell cell) => cell.HasItem ? FreeCellRound ?? FreeCell : FreeCell;

    /// <summary>Above a head that hides the cell, which else would seem to wear the flower.</summary>
    private protected Vector2 Lift(MarkedCell cell, Vector2 spot)
    {
        var above = cell.IsBehindSomebody ? LiftAbove : 0;
        if (cell.FlowerHeight is { } height) above = cell.IsBehindSomebody ? Math.Max(above, height) : height;
        return spot + new Vector2(0, above);
    }

    private protected void AddSpot(List<BoardHighlightInfo> markers, BoardObjectTile? tile, Vector2 place, SKColor color, float angle) =>
        Add(markers, tile, place, new Vector2(SpotRadius), color, angle);

    private protected void AddLink(
        List<BoardHighlightInfo> markers, BoardObjectTile? tile, Vector2 place, float length, SKColor color, float angle) =>
        Add(markers, tile, place, new Vector2(length, LinkWidth), color, angle);

    private protected void AddNewBoard(List<BoardHighlightInfo> markers, MarkedCell cell)
    {
        if (cell.IsOutside) Add(markers, NewBoard, Lift(cell, cell.Place), Vector2.One, SKColors.White);
    }

    private protected void AddPrey(List<BoardHighlightInfo> markers, MarkedCell cell)
    {
        if (cell.Prey is null) return;
        Add(markers, AttackableCell, cell.Place, Vector2.One, SKColors.White, 0, BlinkAttack);
        if (cell.AreFeetHidden) Add(markers, WornByPrey, cell.Place, Vector2.One, SKColors.White);
    }

    private static void Add(List<BoardHighlightInfo> markers, BoardObjectTile? tile, Vector2 place, Vector2 scale, SKColor color,
        float angle = 0, bool blink = false)
    {
        if (tile is not null) markers.Add(new BoardHighlightInfo(tile, place, scale, color, angle, blink));
    }
}
