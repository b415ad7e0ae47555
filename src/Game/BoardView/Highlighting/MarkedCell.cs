using System.Numerics;

namespace Pawnhollow;

/// <summary>A cell that a piece can reach, with everything that its markers depend on.</summary>
internal sealed class MarkedCell
{
    /// <summary>Distance from the centre of a cell to the feet of a piece on it, in units.</summary>
    private const float Feet = 0.3f;

    private readonly Board board;
    private readonly Cell offset;
    private readonly BoardPiece? occupant;
    private readonly BoardObjectRenderer? body;

    public MarkedCell(BoardPiece piece, Board board, Cell cell)
    {
        (this.board, Cell, offset) = (board, cell, cell - piece.Cell);
        Centre = cell.Centre;
        var line = Centre - piece.Cell.Centre;
        Direction = line == default ? default : Vector2.Normalize(line);
        Angle = MathF.Atan2(line.Y, line.X) * 180 / MathF.PI;
        IsOutside = board.GetContainer(cell) != board;
        Prey = ChessUtils.FindPrey(piece, board, cell);
        // The prey may stand on an object, such as a promotion cell.
        occupant = Prey ?? board.GetPiece(cell);
        body = occupant?.GameObject.Find<BoardObjectRenderer>();
        // The player can't see what is on a covered board, so an occupied cell gets the marker of a free one there.
        if (body is { IsVisible: false }) (Prey, occupant, body) = (null, null, null);
        IsPartlyHidden = board.GetPieces(cell + new Cell(0, -1), includeSubBoards: true).Exists(HidesCellBehind);
    }

    public Cell Cell { get; }

    /// <summary>The cells between this one and the piece if they are in line, nearest to this one first; else none.</summary>
    public IEnumerable<Cell> CellsBetween => offset.IsStraight
        ? Enumerable.Range(1, Math.Max(offset.Steps - 1, 0)).Select(back => Cell - new Cell(Math.Sign(offset.X), Math.Sign(offset.Y)) * back) : [];

    /// <summary>The centre of the cell, in the world.</summary>
    public Vector2 Centre { get; }

    /// <summary>Unit vector from the piece to the cell.</summary>
    public Vector2 Direction { get; }

    /// <summary>Angle of <see cref="Direction"/>, in degrees.</summary>
    public float Angle { get; }

    /// <summary>Whether the cell is in the row or the column of the piece.</summary>
    public bool IsOrthogonal => offset.X == 0 || offset.Y == 0;

    public bool IsDiagonal => offset.IsStraight && !IsOrthogonal;

    /// <summary>Whether the cell is one of the eight around the piece.</summary>
    public bool IsBeside => offset.Steps == 1;

    /// <summary>Whether a piece in the row in front hides a part of the cell. That can also be the piece that moves.</summary>
    public bool IsPartlyHidden { get; }

    /// <summary>Whether another piece or object on the cell or in front of it, such as tall grass, hides a marker at the feet.</summary>
    public bool AreFeetHidden => board.GetPieces(Cell, includeSubBoards: true).Concat(board.GetPieces(Cell + new Cell(0, -1), includeSubBoards: true))
        .Any(other => other != Prey && other.GameObject.Find<BoardObjectRenderer>() is { } renderer
            && renderer.Visuals.Any(part => part.WorldBounds.Contains(Centre.X, Centre.Y - Feet)));

    /// <summary>Length of one step towards the cell, in units: cells are less deep than wide.</summary>
    public float StepLength => offset.IsStraight
        ? new Vector2(Math.Sign(offset.X), Math.Sign(offset.Y) * Units.CellDepth).Length()
        : 1;

    /// <summary>Whether the cell belongs to a board inside this one, which the piece would enter.</summary>
    public bool IsOutside { get; }

    /// <summary>The piece that would be captured there; null if there is none, or if it is still invisible.</summary>
    public BoardPiece? Prey { get; }

    public bool IsEatable => occupant is { Eatable: true };

    /// <summary>Whether the cell holds an object that reacts to a piece that stops there, or one that carries the marker on top.</summary>
    public bool HasObject =>
        Prey is null && !IsPromotion && (occupant is { Walkable: true, Traversable: false } || MarkerHeight is not null);

    /// <summary>
    /// Height of the marker above the centre of the cell, in units, if the object there hides the cell and carries the marker on top. Null
    /// if the marker lies on the ground.
    /// </summary>
    public float? MarkerHeight => body is { ShowsMarkerOnTop: true } ? body.MarkerHeight : null;

    /// <summary>Whether there is something to collect on the cell: an item, or the promotion of a pawn.</summary>
    public bool HasItem => IsPromotion || occupant?.GameObject.Find<BoardPieceItem>() is not null;

    private bool IsPromotion => occupant?.GameObject.Find<InteractorPromotion>() is not null;

    /// <summary>Returns whether a piece hides the cell behind it, as chess pieces and upright traps do.</summary>
    private static bool HidesCellBehind(BoardPiece piece) => piece.Type == BoardPieceType.Chess
        || piece.GameObject.Find<BoardObjectRenderer>() is { IsTall: true } && piece.Interactors.Any(one => one.IsTrap);

    /// <summary>Returns the point this many units before the centre of the cell, on the line from the piece.</summary>
    public Vector2 Before(float distance) => Centre - Direction * distance;
}
