using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Shows the move markers of pieces on a board. They open one after the other, those next to the piece first. Hidden while the map is open,
/// where an icon marks the next destination.
/// </summary>
public sealed class BoardHighlight : Component
{
    private const double OpeningTime = 0.15;

    /// <summary>Delay for each further step from the piece, in seconds.</summary>
    private const double OpeningDelay = 0.03;

    private const double FadingTime = 0.3;

    [Inject(Optional = true)] private readonly MapView? map = null;

    private readonly Dictionary<BoardPiece, (IReadOnlyList<BoardHighlightInfo> Infos, BoardSpriteRenderer[] Markers)> shown = [];
    private MarkerPool? pool;
    private float opacity = 1;

    /// <summary>Raised when a piece gets new markers, but not when they are only removed.</summary>
    public event Action<BoardPiece>? PieceHighlighted;

    /// <summary>Creates an object for a marker: a <see cref="BoardSpriteRenderer"/> with its picture on a child.</summary>
    public Func<GameObject> MarkerTemplate { get; init; } = MarkerPool.MakeMarker;

    /// <summary>The board on which the markers are placed.</summary>
    public Board? Board { get; set; }

    /// <summary>The markers that are shown for a piece.</summary>
    public IReadOnlyList<BoardHighlightInfo> this[BoardPiece piece] => shown.TryGetValue(piece, out var found) ? found.Infos : [];

    /// <summary>Shows the markers of a piece and removes its previous ones.</summary>
    public void HighlightCells(
        BoardPiece piece, BoardHighlighter highlighter, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        if (Board is not { } board) return;
        var infos = highlighter.ComputeCells(piece, board, hideFreeCells, forbidden);
        // Keep unchanged markers, so that they don't open again.
        if (infos.SequenceEqual(this[piece])) return;
        ClearPiece(piece);
        shown[piece] = (infos, [.. infos.Select(info => Show(board, info, piece.Cell))]);
        PieceHighlighted.Raise(piece);
    }

    public void ClearPiece(BoardPiece piece)
    {
        if (!shown.Remove(piece, out var found)) return;
        foreach (var marker in found.Markers) pool!.Hide(Board, marker);
    }

    public void ClearPieces(Func<BoardPiece, bool> which)
    {
        foreach (var piece in shown.Keys.Where(which).ToArray()) ClearPiece(piece);
    }

    public void Reset() => ClearPieces(_ => true);

    protected override void OnCreated()
    {
        if (map is not null) map.VisibleChanged += FadeForMap;
    }

    protected override void OnDestroyed()
    {
        if (map is not null) map.VisibleChanged -= FadeForMap;
    }

    private void FadeForMap(bool isMapOpen)
    {
        StopRoutines();
        var (from, to) = (opacity, isMapOpen ? 0 : 1);
        _ = Run(async () => await RealTween(FadingTime, Ease.Linear, t =>
        {
            opacity = from + (to - from) * t;
            foreach (var marker in shown.Values.SelectMany(one => one.Markers)) marker.Alpha = opacity;
        }));
    }

    private BoardSpriteRenderer Show(Board board, BoardHighlightInfo info, Cell from)
    {
        pool ??= new MarkerPool(GameObject, MarkerTemplate);
        var marker = pool.Show(board, info.Tile, info.Position);
        marker.Alpha = opacity;
        marker.GameObject.Rotation = info.Tile.IsUpright ? 0 : info.Rotation;
        marker.Body.Tint = info.Color;
        marker.Body.GameObject.Scale = Vector2.One;
        marker.GameObject.Find<BlinkSprite>()?.Remove();
        if (info.Blink) marker.GameObject.Add(new BlinkSprite { ToBlink = marker.Body.GameObject });
        _ = marker.Run(() => Open(marker.GameObject, info, from));
        return marker;
    }

    private static async Task Open(GameObject marker, BoardHighlightInfo info, Cell from)
    {
        var delay = OpeningDelay * (Cell.At(info.Position) - from).Steps;
        marker.Scale = default;
        if (delay > 0) await Seconds(delay);
        // Wait until a captured piece has left the cell.
        var captured = marker.Scene.All<CapturedPieceAnimation>().FirstOrDefault(captured => captured.Cell == Cell.At(info.Position));
        if (captured is not null) await Until(() => captured.IfAlive() is null);
        await Tween(OpeningTime, Ease.BackOut, t => marker.Scale = info.Scale * t);
    }
}
