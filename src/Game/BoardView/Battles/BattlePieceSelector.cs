namespace Pawnhollow;

/// <summary>Marks the pieces that the player can select, and makes them hop one after the other.</summary>
public sealed class BattlePieceSelector : Component
{
    /// <summary>Seconds from one hop of a piece to its next one.</summary>
    private const double Round = 2.4;

    /// <summary>Seconds from the hop of one piece to that of the next.</summary>
    private const double Between = 0.3;

    /// <summary>Duration of a hop, in seconds.</summary>
    private const double HopTime = 0.35;

    /// <summary>Height of a hop, in units.</summary>
    private const float HopHeight = 0.16f;

    private readonly Dictionary<BoardPiece, (BoardSpriteRenderer Marker, Board Board, float Ground)> selections = [];
    private MarkerPool? pool;
    private double start;

    public required BoardObjectTile Tile { get; init; }

    /// <summary>Creates an object for a marker: a <see cref="BoardSpriteRenderer"/> with its picture on a child.</summary>
    public Func<GameObject> SelectTemplate { get; init; } = MakeMarker;

    public void DisplaySelection(BoardPiece piece, Board board)
    {
        if (selections.ContainsKey(piece)) return;
        pool ??= new MarkerPool(GameObject, SelectTemplate);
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
