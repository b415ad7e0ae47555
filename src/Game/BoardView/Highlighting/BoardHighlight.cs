using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Shows on a board where pieces can go. The markers open like flowers, those next to the piece first. On the open map they are not seen: there
/// a flower means the next place.
/// </summary>
public sealed class BoardHighlight : Component
{
    private const double OpeningTime = 0.15;

    /// <summary>How much later each cell opens than the one before it.</summary>
    private const double OpeningDelay = 0.03;

    private const double FadingTime = 0.3;

    [Inject(Optional = true)] private readonly MapView? map = null;

    private readonly Dictionary<BoardPiece, (IReadOnlyList<BoardHighlightInfo> Infos, BoardSpriteRenderer[] Markers)> shown = [];
    private MarkerPool? pool;
    private float opacity = 1;

    /// <summary>Where the markers lie.</summary>
    public Board? Board { get; set; }

    /// <summary>What is shown for a piece now.</summary>
    public IReadOnlyList<BoardHighlightInfo> this[BoardPiece piece] => shown.TryGetValue(piece, out var found) ? found.Infos : [];

    /// <summary>Shows where a piece can go, in place of what was shown for it before.</summary>
    public void HighlightCells(
        BoardPiece piece, BoardHighlighter highlighter, bool hideFreeCells = false, IReadOnlySet<Cell>? forbidden = null)
    {
        if (Board is not { } board) return;
        var infos = highlighter.ComputeCells(piece, board, hideFreeCells, forbidden);
        // What is there already stays as it is, and doesn't open again.
        if (infos.SequenceEqual(this[piece])) return;
        ClearPiece(piece);
        shown[piece] = (infos, [.. infos.Select(info => Show(board, info, piece.Cell))]);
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
        if (map is not null) map.VisibleChanged += MakeRoom;
    }

    protected override void OnDestroyed()
    {
        if (map is not null) map.VisibleChanged -= MakeRoom;
    }

    private void MakeRoom(bool isMapOpen)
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
        pool ??= new MarkerPool(GameObject);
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
        // Nothing opens below the feet of a piece that takes leave.
        var guest = marker.Scene.All<CapturedPieceAnimation>().FirstOrDefault(guest => guest.Cell == Cell.At(info.Position));
        if (guest is not null) await Until(() => guest.IfAlive() is null);
        await Tween(OpeningTime, Ease.BackOut, t => marker.Scale = info.Scale * t);
    }
}
