using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Creates the cameras of boards. A board that fits into the window is shown centred and still. For a slightly higher one the camera zooms out;
/// on a larger one it follows the player's piece within the limits of the board.
/// </summary>
public static class BoardCameras
{
    /// <summary>Margins around the cells, in pixels: for the sky, the piece bar and the sides.</summary>
    private static readonly SKRect Margins = new(80, 100, 80, 116);

    /// <summary>
    /// Extra margins for the player's piece, in pixels: its head must clear the HUD counters, its feet the piece bar. Used only where the
    /// window is high enough.
    /// </summary>
    private static readonly (float Head, float Feet) PieceMargins = (58, 14);

    /// <summary>
    /// Margins of a board for which the camera zooms out, in pixels of the window. They keep it clear of the HUD counters and of the heads in the
    /// piece bar.
    /// </summary>
    private static readonly (float Above, float Below) WholeMargins = (112, 150);

    /// <summary>Half of the visible height up to which the camera zooms out, in units. Smaller cells would be hard to hit for a child.</summary>
    private const float MaxSize = 5.5f;

    /// <summary>
    /// Margin above the cells of the next board, in pixels. It keeps them clear of the horizon fade and of the head of a king.
    /// </summary>
    private const float NextBoardMargin = 150;

    /// <summary>
    /// Half the width of the piece bar with the bag, in pixels. On a high board, the bar hides the cells below until the piece goes there.
    /// </summary>
    private const float PieceBarHalfWidth = 332;

    /// <summary>
    /// Creates a camera for each board. It also shows the first cells of the next board, so that the player sees where to go on.
    /// </summary>
    /// <param name="boards">Names and cells of the boards, in walking order.</param>
    /// <param name="always">Keeps every camera active, wherever the player's piece is.</param>
    public static IEnumerable<GameObject> Along(IEnumerable<(string Name, HashSet<Cell> Cells)> boards, bool always)
    {
        var all = boards.ToArray();
        foreach (var (index, (name, cells)) in all.Index())
        {
            var view = Around(cells, name, always, CellsBeside(index + 1));
            ZoomOutToAllRows(view.Get<VirtualCamera>(), cells, [.. CellsBeside(index - 1), .. CellsBeside(index + 1)]);
            yield return view;

            IEnumerable<Cell> CellsBeside(int other) => all.Where((_, board) => board == other).SelectMany(board => board.Cells)
                .Where(cell => Array.Exists(NeighbourOffsets.Sides, side => cells.Contains(cell + side)));
        }
    }

    /// <summary>Creates a camera for these cells. It is active while the player's piece is on one of them, or always.</summary>
    /// <param name="squares">Cells of the board.</param>
    /// <param name="name">Name of the camera's object.</param>
    /// <param name="always">Keeps the camera active, wherever the player's piece is.</param>
    /// <param name="beside">Cells of the next board that must be visible too.</param>
    public static GameObject Around(IEnumerable<Cell> squares, string name = "View", bool always = false, IEnumerable<Cell>? beside = null)
    {
        var own = squares.ToHashSet();
        if (own.Count == 0) throw new ArgumentException($"The camera {name} has no cells to show.", nameof(squares));
        Cell[] next = [.. beside ?? []];
        var cells = own.Concat(next).ToHashSet();
        var camera = new VirtualCamera { FrameMode = VirtualCameraFrameMode.Follow, Cells = cells };
        // Follow vertical moves closely: on a high board the upper cells come out from under the HUD counters at once.
        camera.Rig.Slack = camera.Rig.Slack with { Y = 0.2f };
        var limits = BoundsWithMargins(own, Margins.Top);
        var roomy = limits with
        {
            Top = limits.Top - PieceMargins.Feet / Units.PixelsPerUnit,
            Bottom = limits.Bottom + PieceMargins.Head / Units.PixelsPerUnit,
        };
        if (!always && Fits(roomy)) limits = roomy;
        if (next.Length > 0) limits.Union(BoundsWithMargins(next, NextBoardMargin));
        var lowest = own.Min(cell => cell.Y);
        // A camera that scrolls vertically can always give the lowest row that extra margin.
        if (!always && !Fits(limits)) limits.Top = Math.Min(limits.Top, roomy.Top);
        if (!Fits(limits)) limits = RevealLowerExit(limits, [.. next.Where(cell => cell.Y < lowest)]);
        camera.Limits = limits;
        var view = new GameObject(name, camera) { Position = new(limits.MidX, limits.MidY) };
        if (!always) view.Add(new VirtualCameraAreaTrigger(Area.Cells(own)));
        return view;
    }

    /// <summary>
    /// Zooms out until all rows fit between the HUD counters and the piece bar, plus the centres of the nearest cells of the boards before and
    /// after: they have move markers or the hint arrow. Changes nothing if they fit already, or if the cells would become too small.
    /// </summary>
    private static void ZoomOutToAllRows(VirtualCamera camera, HashSet<Cell> cells, IEnumerable<Cell> beside)
    {
        if (camera.Limits is not { } limits) return;
        var bottom = cells.Min(cell => cell.Y) * Units.CellDepth;
        var top = beside.Select(cell => cell.Centre.Y).Append((cells.Max(cell => cell.Y) + 1) * Units.CellDepth).Max();
        var rowsShare = 1 - (WholeMargins.Above + WholeMargins.Below) / Units.ReferenceSize.Y;
        var height = (top - bottom) / rowsShare;
        if (height <= camera.OrthographicSize * 2 || height > MaxSize * 2) return;
        camera.MinHeight = height;
        limits.Top = Math.Min(limits.Top, bottom - WholeMargins.Below / Units.ReferenceSize.Y * height);
        // The camera centres limits that are lower than the view. That would hide the highest row.
        limits.Bottom = Math.Max(limits.Bottom, limits.Top + height);
        camera.Limits = limits;
    }

    /// <summary>Widens the limits until the exit below the board is beside the piece bar, if the window is wide enough.</summary>
    private static SKRect RevealLowerExit(SKRect limits, Cell[] below)
    {
        if (below.Length == 0) return limits;
        var away = below.Select(cell => cell.Centre.X - limits.MidX).MaxBy(MathF.Abs);
        var hidden = PieceBarHalfWidth / Units.PixelsPerUnit + 0.5f - MathF.Abs(away);
        if (hidden <= 0 || limits.Width + 2 * hidden > Units.ReferenceSize.X / Units.PixelsPerUnit) return limits;
        if (away > 0) limits.Left -= 2 * hidden;
        else limits.Right += 2 * hidden;
        return limits;
    }

    private static bool Fits(SKRect room) => room.Height <= Units.ReferenceSize.Y / Units.PixelsPerUnit + 0.01f;

    /// <summary>Returns the bounds that the camera must show for these cells, with margins.</summary>
    private static SKRect BoundsWithMargins(IReadOnlyCollection<Cell> cells, float above) => new(
        cells.Min(cell => cell.X) - Margins.Left / Units.PixelsPerUnit,
        cells.Min(cell => cell.Y) * Units.CellDepth - Margins.Bottom / Units.PixelsPerUnit,
        cells.Max(cell => cell.X) + 1 + Margins.Right / Units.PixelsPerUnit,
        (cells.Max(cell => cell.Y) + 1) * Units.CellDepth + above / Units.PixelsPerUnit);
}
