using System.Numerics;

namespace Pawnhollow;

/// <summary>A cell that a piece can reach, with all on which its markers depend.</summary>
internal sealed class MarkedCell
{
    /// <summary>How far before the middle of a cell the feet of who stands there are, in units.</summary>
    private const float Feet = 0.3f;

    private readonly Board board;
    private readonly Cell way;
    private readonly BoardPiece? occupant;
    private readonly BoardObjectRenderer? look;

    public MarkedCell(BoardPiece piece, Board board, Cell cell)
    {
        (this.board, Cell, way) = (board, cell, cell - piece.Cell);
        Place = cell.Centre;
        var line = Place - piece.Cell.Centre;
        Direction = line == default ? default : Vector2.Normalize(line);
        Angle = MathF.Atan2(line.Y, line.X) * 180 / MathF.PI;
        IsOutside = board.GetContainer(cell) != board;
        occupant = board.GetPiece(cell);
        look = occupant?.GameObject.Find<BoardObjectRenderer>();
        IsBehindSomebody = board.GetPieces(cell + new Cell(0, -1), includeSubBoards: true).Exists(HidesWhatIsBehind);
        Prey = ChessUtils.FindPrey(piece, board, cell);
    }

    public Cell Cell { get; }

    /// <summary>What lies between it and the piece on a straight way, the nearest to it first.</summary>
    public IEnumerable<Cell> Crossed => way.IsStraight
        ? Enumerable.Range(1, Math.Max(way.Steps - 1, 0)).Select(back => Cell - new Cell(Math.Sign(way.X), Math.Sign(way.Y)) * back) : [];

    /// <summary>The middle of the cell.</summary>
    public Vector2 Place { get; }

    /// <summary>From the piece towards it, one unit long.</summary>
    public Vector2 Direction { get; }

    /// <summary>Of that direction, in degrees.</summary>
    public float Angle { get; }

    /// <summary>In the row or the column of the piece.</summary>
    public bool IsOrthogonal => way.X == 0 || way.Y == 0;

    public bool IsDiagonal => way.IsStraight && !IsOrthogonal;

    /// <summary>One of the eight around the piece.</summary>
    public bool IsBeside => way.Steps == 1;

    /// <summary>Whether a piece stands before it, seen from the child, and hides a part of it: the one that is to move or another one.</summary>
    public bool IsBehindSomebody { get; }

    /// <summary>Whether something on it, or before it, hides what lies at the feet of who stands there: another piece, tall grass, a wall.</summary>
    public bool AreFeetHidden => board.GetPieces(Cell, includeSubBoards: true).Concat(board.GetPieces(Cell + new Cell(0, -1), includeSubBoards: true))
        .Any(other => other != Prey && other.GameObject.Find<BoardObjectRenderer>() is { } body
            && body.Visuals.Any(part => part.WorldBounds.Contains(Place.X, Place.Y - Feet)));

    /// <summary>How far one step towards it leads, in units: cells are less deep than wide.</summary>
    public float StepLength => way.IsStraight
        ? new Vector2(Math.Sign(way.X), Math.Sign(way.Y) * Units.CellDepth).Length()
        : 1;

    /// <summary>It belongs to a board inside this one, which the piece would enter.</summary>
    public bool IsOutside { get; }

    public BoardPiece? Prey { get; }

    public bool IsEatable => occupant is { Eatable: true };

    /// <summary>Whether something lies there that reacts to a piece that stops on it.</summary>
    public bool IsOverSomething =>
        Prey is null && !IsPromotion && (occupant is { Walkable: true, Traversable: false } || FlowerHeight is not null);

    /// <summary>
    /// How high above the middle the piece on the cell wears its flower, in units, since it hides the cell; null when the flower lies on
    /// the ground.
    /// </summary>
    public float? FlowerHeight => look is { ShowsMarkerOnTop: true, IsSeen: true } ? look.MarkerHeight : null;

    /// <summary>Something lies there that the child sees and can pick up, or become.</summary>
    public bool HasItem => IsPromotion || occupant?.GameObject.Find<BoardPieceItem>() is not null && look is not { Alpha: 0 };

    private bool IsPromotion => occupant?.GameObject.Find<InteractorPromotion>() is not null;

    /// <summary>A snowman who has ducked hides nothing.</summary>
    private static bool HidesWhatIsBehind(BoardPiece piece) => piece.Type == BoardPieceType.Chess
        || piece.GameObject.Find<BoardObjectRenderer>() is { IsTall: true } && piece.Interactors.Any(one => one.IsTrap);

    /// <summary>So many units before the middle of the cell, on the way there.</summary>
    public Vector2 Before(float distance) => Place - Direction * distance;
}
