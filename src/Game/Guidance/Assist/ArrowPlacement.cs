using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Where an arrow stands that means a square, or the piece on it, so that it covers nothing that matters.</summary>
internal sealed class ArrowPlacement
{
    /// <summary>Of an arrow, in units.</summary>
    private const float Length = 0.85f;
    private const float Width = 0.6f;

    /// <summary>Of a chess piece, from its feet to the top.</summary>
    private const float BodyHeight = 1.35f;

    /// <summary>From the middle of a square to the tip of an arrow on it.</summary>
    private static readonly Vector2 Tip = new(0, -18 / Units.PixelsPerUnit);

    /// <summary>What one sees of a square behind a piece, and how wide that is.</summary>
    private static readonly Vector2 UpperHalf = new(0, 0.36f);
    private const float SeenWidth = 0.76f;

    private static readonly BoardBeaconOrientation[] FromAbove =
        [BoardBeaconOrientation.South, BoardBeaconOrientation.SouthEast, BoardBeaconOrientation.SouthWest];

    private static readonly BoardBeaconOrientation[] FromElsewhere =
    [
        BoardBeaconOrientation.East, BoardBeaconOrientation.West, BoardBeaconOrientation.NorthEast, BoardBeaconOrientation.NorthWest,
        BoardBeaconOrientation.North,
    ];

    private readonly bool isBehindSomebody;
    private readonly SKRect goal;
    private readonly SKRect[] bodies;

    /// <param name="cell">The square.</param>
    /// <param name="board">Where it is.</param>
    /// <param name="others">Who must be seen beside it: the child's piece, and in a fight everybody.</param>
    public ArrowPlacement(Cell cell, Board board, IReadOnlyCollection<BoardPiece> others)
    {
        isBehindSomebody = others.Any(piece => cell == piece.Cell + new Cell(0, 1));
        bodies = [.. others.Select(Cover)];
        var middle = cell.Centre + (isBehindSomebody ? UpperHalf : Tip);
        goal = isBehindSomebody
            ? SKRect.Create(middle.X - SeenWidth / 2, middle.Y, SeenWidth, 0)
            : FindThing(board.GetPieces(cell, includeSubBoards: true).Except(others)) ?? SKRect.Create(middle.X, middle.Y, 0, 0);
    }

    /// <summary>It comes from above, if nothing is in its way there. Over a king it would seem to mean his crown.</summary>
    /// <param name="view">What one sees of the world.</param>
    /// <param name="obstacles">What it must not lie below.</param>
    public BoardBeaconOrientation FindSide(SKRect? view, IEnumerable<SKRect> obstacles)
    {
        SKRect[] taken = [.. obstacles, .. bodies];
        return (isBehindSomebody ? FromElsewhere : [.. FromAbove, .. FromElsewhere]).FirstOrDefault(side =>
        {
            var middle = TipAt(side) - WayOf(side) * Length / 2;
            var box = SKRect.Create(middle.X - Width / 2, middle.Y - Width / 2, Width, Width);
            return view?.Contains(box) != false && !Array.Exists(taken, box.IntersectsWith);
        }, BoardBeaconOrientation.South);
    }

    public Vector2 TipAt(BoardBeaconOrientation side) =>
        new Vector2(goal.MidX, goal.MidY) - WayOf(side) * new Vector2(goal.Width, goal.Height) / 2;

    /// <summary>The body of what stands on a square, without light and shadow that reach further.</summary>
    public static SKRect Cover(GameObject gameObject, Cell cell)
    {
        var centre = cell.Centre;
        return SKRect.Intersect(gameObject.DrawnBounds(), SKRect.Create(centre.X - 0.45f, centre.Y - 0.35f, 0.9f, BodyHeight));
    }

    private static Vector2 WayOf(BoardBeaconOrientation side)
    {
        var (sin, cos) = MathF.SinCos((int)side * MathF.PI / 4);
        return new Vector2(sin, cos);
    }

    /// <summary>What stands there, as far as one sees it above the ground.</summary>
    private static SKRect? FindThing(IEnumerable<BoardPiece> pieces)
    {
        var bounds = pieces.Where(piece => piece.GameObject.Find<BoardTradingSpot>() is null).Select(Cover).Where(one => one.Height > 0).ToArray();
        return bounds is [var first, ..] ? bounds.Aggregate(first, SKRect.Union) : null;
    }

    private static SKRect Cover(BoardPiece piece) => Cover(piece.GameObject, piece.Cell);
}
