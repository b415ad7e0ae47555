using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Finds the position and direction of an arrow that points to a cell or the piece on it without covering other pieces.</summary>
internal sealed class ArrowPlacement
{
    // Size of the arrow, in units.
    public const float Length = 0.85f;
    public const float Width = 0.6f;

    /// <summary>Height of a chess piece, in units.</summary>
    private const float BodyHeight = 1.35f;

    /// <summary>Offset from the centre of a cell to the tip of the arrow.</summary>
    private static readonly Vector2 Tip = new(0, -18 / Units.PixelsPerUnit);

    /// <summary>Offset from the centre of a cell to the part that is visible above a piece in front of it.</summary>
    private static readonly Vector2 UpperHalf = new(0, 0.36f);

    /// <summary>Width of the visible part of a cell behind a piece, in units.</summary>
    private const float SeenWidth = 0.76f;

    private static readonly BoardBeaconOrientation[] FromAbove =
        [BoardBeaconOrientation.South, BoardBeaconOrientation.SouthEast, BoardBeaconOrientation.SouthWest];

    private static readonly BoardBeaconOrientation[] OtherSides =
    [
        BoardBeaconOrientation.East, BoardBeaconOrientation.West, BoardBeaconOrientation.NorthEast, BoardBeaconOrientation.NorthWest,
        BoardBeaconOrientation.North,
    ];

    private readonly bool isBehindPiece;
    private readonly SKRect goal;
    private readonly SKRect[] bodies;

    /// <param name="cell">The cell to point to.</param>
    /// <param name="board">The board of the cell.</param>
    /// <param name="others">Pieces that the arrow must not cover: the player's piece and, in a battle, all others.</param>
    public ArrowPlacement(Cell cell, Board board, IReadOnlyCollection<BoardPiece> others)
    {
        isBehindPiece = others.Any(piece => cell == piece.Cell + new Cell(0, 1));
        bodies = [.. others.Select(Cover)];
        var middle = cell.Centre + (isBehindPiece ? UpperHalf : Tip);
        goal = isBehindPiece
            ? SKRect.Create(middle.X - SeenWidth / 2, middle.Y, SeenWidth, 0)
            : FindBounds(board.GetPieces(cell, includeSubBoards: true).Except(others)) ?? SKRect.Create(middle.X, middle.Y, 0, 0);
    }

    /// <summary>
    /// Finds a direction in which the arrow is in view and covers nothing, from above if possible. Behind a piece it comes from above only
    /// if no direction fits, as it would seem to point at that piece's crown.
    /// </summary>
    /// <param name="view">The visible part of the world.</param>
    /// <param name="obstacles">Rectangles in the world to avoid.</param>
    public BoardBeaconOrientation FindSide(SKRect? view, IEnumerable<SKRect> obstacles)
    {
        SKRect[] taken = [.. obstacles, .. bodies];
        return (isBehindPiece ? OtherSides : [.. FromAbove, .. OtherSides]).FirstOrDefault(side =>
        {
            var middle = TipAt(side) - DirectionOf(side) * Length / 2;
            var box = SKRect.Create(middle.X - Width / 2, middle.Y - Width / 2, Width, Width);
            return view?.Contains(box) != false && !Array.Exists(taken, box.IntersectsWith);
        }, BoardBeaconOrientation.South);
    }

    public Vector2 TipAt(BoardBeaconOrientation side) =>
        new Vector2(goal.MidX, goal.MidY) - DirectionOf(side) * new Vector2(goal.Width, goal.Height) / 2;

    /// <summary>The bounds of an object on a cell, without light and shadow that reach further.</summary>
    public static SKRect Cover(GameObject gameObject, Cell cell)
    {
        var centre = cell.Centre;
        return SKRect.Intersect(gameObject.DrawnBounds(), SKRect.Create(centre.X - 0.45f, centre.Y - 0.35f, 0.9f, BodyHeight));
    }

    private static Vector2 DirectionOf(BoardBeaconOrientation side)
    {
        var (sin, cos) = MathF.SinCos((int)side * MathF.PI / 4);
        return new Vector2(sin, cos);
    }

    /// <summary>The common bounds of the pieces on the cell, or null if nothing rises above the ground.</summary>
    private static SKRect? FindBounds(IEnumerable<BoardPiece> pieces)
    {
        var bounds = pieces.Where(piece => piece.GameObject.Find<BoardTradingSpot>() is null).Select(Cover).Where(one => one.Height > 0).ToArray();
        return bounds is [var first, ..] ? bounds.Aggregate(first, SKRect.Union) : null;
    }

    private static SKRect Cover(BoardPiece piece) => Cover(piece.GameObject, piece.Cell);
}
