using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Makes views of boards. A board that fits into the window stands still in the middle of it; on a larger one the camera goes along
/// with the child's piece, as far as there is something to see.
/// </summary>
public static class BoardCameras
{
    /// <summary>The room round the squares, in pixels: below the sky, above the bar of the pieces, and at the sides.</summary>
    private static readonly SKRect Margins = new(80, 100, 80, 116);

    /// <summary>
    /// More room, in pixels, for the piece that the view follows: for its head below the counters, and for its feet above the heads in the
    /// bar. A board gets it only where the window is high enough.
    /// </summary>
    private static readonly (float Head, float Feet) Body = (58, 14);

    /// <summary>
    /// The room above the squares that lead on, in pixels: they must not lie in the mist before the horizon, behind the crown of a king.
    /// </summary>
    private const float AboveNext = 150;

    /// <summary>
    /// How far the bar and the bag reach to both sides of the middle of the window. On a high board they hide what lies below it, until one
    /// goes there.
    /// </summary>
    private const float Bar = 332;

    /// <summary>
    /// How much of the height of a window lies between the mist of the horizon and the heads in the bar, and what may stay hidden of the lowest and
    /// the highest square.
    /// </summary>
    private const float Free = 0.68f;
    private const float Hidden = 0.3f;

    /// <summary>A view of each board of a way, with the first squares of the next one: a child at its end sees where to go on.</summary>
    /// <param name="boards">Their names and squares, and whether one sees all of them at once.</param>
    /// <param name="always">Whether all are on, also where the child's piece does not stand.</param>
    public static IEnumerable<GameObject> Along(IEnumerable<(string Name, HashSet<Cell> Cells, bool IsWhole)> boards, bool always)
    {
        var all = boards.ToArray();
        foreach (var (index, (name, cells, isWhole)) in all.Index())
        {
            var beside = all.Skip(index + 1).Take(1).SelectMany(next => next.Cells)
                .Where(cell => Array.Exists(NeighbourOffsets.Sides, side => cells.Contains(cell + side)));
            var view = Around(cells, name, always, beside);
            if (isWhole) StepBack(view.Get<VirtualCamera>(), cells);
            yield return view;
        }
    }

    /// <summary>A view of these squares, which is on while the child's piece stands on one of them, or always.</summary>
    /// <param name="squares">Those of the board.</param>
    /// <param name="name">Of the view.</param>
    /// <param name="always">It is on wherever the piece stands.</param>
    /// <param name="beside">Where the way goes on.</param>
    public static GameObject Around(IEnumerable<Cell> squares, string name = "View", bool always = false, IEnumerable<Cell>? beside = null)
    {
        var own = squares.ToHashSet();
        if (own.Count == 0) throw new ArgumentException($"{name}: there are no squares to look at.", nameof(squares));
        Cell[] next = [.. beside ?? []];
        var cells = own.Concat(next).ToHashSet();
        var camera = new VirtualCamera { FrameMode = VirtualCameraFrameMode.Follow, Cells = cells };
        // On a high board the squares above come down from under the counters as soon as one goes there.
        camera.Rig.Slack = camera.Rig.Slack with { Y = 0.2f };
        var limits = Room(own, Margins.Top);
        var roomy = limits with
        {
            Top = limits.Top - Body.Feet / Units.PixelsPerUnit,
            Bottom = limits.Bottom + Body.Head / Units.PixelsPerUnit,
        };
        if (!always && Fits(roomy)) limits = roomy;
        if (next.Length > 0) limits.Union(Room(next, AboveNext));
        // A view that moves up and down in any case can also give that room to the lowest row.
        if (!always && !Fits(limits)) limits.Top = Math.Min(limits.Top, roomy.Top);
        var lowest = own.Min(cell => cell.Y);
        if (!Fits(limits)) limits = ShowWayDown(limits, [.. next.Where(cell => cell.Y < lowest)]);
        camera.Limits = limits;
        var view = new GameObject(name, camera) { Position = new(limits.MidX, limits.MidY) };
        if (!always) view.Add(new VirtualCameraAreaTrigger(Area.Cells(own)));
        return view;
    }

    /// <summary>
    /// Moves a view away from a board until all its rows are seen at once, with the square before them from which the child comes.
    /// </summary>
    private static void StepBack(VirtualCamera camera, HashSet<Cell> cells)
    {
        var rows = cells.Max(cell => cell.Y) - cells.Min(cell => cell.Y) + 2;
        camera.OrthographicSize = Math.Max(camera.OrthographicSize, (rows * Units.CellDepth - Hidden) / Free / 2);
    }

    /// <summary>Moves a view aside until the way on below the board comes out from behind the bar, if the window is wide enough.</summary>
    private static SKRect ShowWayDown(SKRect limits, Cell[] below)
    {
        if (below.Length == 0) return limits;
        var away = below.Select(cell => cell.Centre.X - limits.MidX).MaxBy(MathF.Abs);
        var hidden = Bar / Units.PixelsPerUnit + 0.5f - MathF.Abs(away);
        if (hidden <= 0 || limits.Width + 2 * hidden > Units.ReferenceSize.X / Units.PixelsPerUnit) return limits;
        if (away > 0) limits.Left -= 2 * hidden;
        else limits.Right += 2 * hidden;
        return limits;
    }

    private static bool Fits(SKRect room) => room.Height <= Units.ReferenceSize.Y / Units.PixelsPerUnit + 0.01f;

    /// <summary>The part of the world that must be seen to see these squares.</summary>
    private static SKRect Room(IReadOnlyCollection<Cell> cells, float above) => new(
        cells.Min(cell => cell.X) - Margins.Left / Units.PixelsPerUnit,
        cells.Min(cell => cell.Y) * Units.CellDepth - Margins.Bottom / Units.PixelsPerUnit,
        cells.Max(cell => cell.X) + 1 + Margins.Right / Units.PixelsPerUnit,
        (cells.Max(cell => cell.Y) + 1) * Units.CellDepth + above / Units.PixelsPerUnit);
}
