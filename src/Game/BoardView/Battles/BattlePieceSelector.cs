using System.Numerics;

namespace Pawnhollow;

/// <summary>Marks the pieces among which the child can choose. One after the other they hop: take me!</summary>
public sealed class BattlePieceSelector : Component
{
    /// <summary>From the first hop of a piece to its next one, from one piece to another, and how long a hop takes, in seconds.</summary>
    private const double Round = 2.4;
    private const double Between = 0.3;
    private const double HopTime = 0.35;

    /// <summary>In units.</summary>
    private const float HopHeight = 0.16f;

    private readonly Dictionary<BoardPiece, (BoardSpriteRenderer Marker, Board Board, float Ground)> selections = [];
    private MarkerPool? pool;
    private double start;

    public BoardObjectTile? Tile { get; init; }

    public void DisplaySelection(BoardPiece piece, Board board)
    {
        if (Tile is null || selections.ContainsKey(piece)) return;
        pool ??= new MarkerPool(GameObject, MakeMarker);
        if (selections.Count == 0) start = Game.Clock.Time;
        selections[piece] = (pool.Show(board, Tile, piece.GameObject.WorldPosition), board, BodyOf(piece)?.Position.Y ?? 0);
    }

    public void RemoveSelection(BoardPiece piece)
    {
        if (!selections.Remove(piece, out var selection)) return;
        pool!.Hide(selection.Board, selection.Marker);
        Lift(piece, selection.Ground);
    }

    public void ClearAll()
    {
        foreach (var piece in selections.Keys.ToArray()) RemoveSelection(piece);
    }

    protected override void Update()
    {
        if (selections.Count == 0) return;
        var round = Math.Max(Round, selections.Count * Between);
        var first = Game.Clock.Time - start;
        foreach (var (piece, (_, _, ground)) in selections)
        {
            var time = first % round;
            Lift(piece, first >= 0 && time < HopTime ? ground + HopHeight * MathF.Sin((float)(time / HopTime) * MathF.PI) : ground);
            first -= Between;
        }
    }

    private static void Lift(BoardPiece piece, float height)
    {
        if (BodyOf(piece) is { } body) body.Position = body.Position with { Y = height };
    }

    private static GameObject? BodyOf(BoardPiece piece) => (piece.IfAlive()?.Animator as ChessPieceAnimator)?.GameObject;

    private static GameObject MakeMarker()
    {
        var marker = MarkerPool.MakeMarker();
        marker.Add(new BattleSelectorView());
        return marker;
    }
}
