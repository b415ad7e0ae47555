using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Shifts the camera as little as possible so that all reachable cells are in the window, below the horizon fade and not covered by HUD
/// controls. Keeps the shift while the piece walks, and returns as soon as it can.
/// </summary>
internal sealed class CameraFraming
{
    /// <summary>Height of the horizon fade at the upper edge of the window, in reference pixels.</summary>
    private const float FadeHeight = 100;

    /// <summary>A control may cover this much of a cell's edge, in units: players aim at the middle.</summary>
    private const float EdgeTolerance = 0.15f;

    /// <summary>Cells within this many steps are framed however far the camera must shift: a knight can jump there.</summary>
    private const int NearSteps = 2;

    /// <summary>Maximum shift for cells further away, in units. They come into view as the piece walks there.</summary>
    private const float MaxShiftForFar = 1.5f;

    private readonly HashSet<Cell> seen = [];
    private Cell from;
    private Cell[] squares = [];
    private int changes;
    private (VirtualCamera? Camera, int Changes, bool Stands) known;

    /// <summary>The cell to which the hint arrow points, or null. It is framed only if the reachable cells leave room for it.</summary>
    public Cell? Goal
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Invalidate();
        }
    }

    /// <summary>Cells that the current framing shows.</summary>
    public IReadOnlySet<Cell> Seen => seen;

    /// <summary>Returns the part of a view below the horizon fade.</summary>
    public static SKRect ExcludeFade(SKRect view) => view with { Bottom = view.Bottom - FadeHeight / Units.ReferenceSize.Y * view.Height };

    /// <summary>Frames the piece's cell and the cells that it can reach.</summary>
    public void FrameCells(Cell on, IEnumerable<Cell> moves)
    {
        Cell[] now = [.. moves.Distinct().OrderBy(cell => (cell - on).Steps)];
        if (on == from && now.SequenceEqual(squares)) return;
        (from, squares) = (on, now);
        Invalidate();
    }

    /// <summary>Stops framing after play has ended.</summary>
    public void Stop() => squares = [];

    /// <summary>Recalculates the framing, for example after the window or a control was resized.</summary>
    public void Invalidate() => changes++;

    /// <summary>Updates the limits of a camera that follows the piece.</summary>
    public void UpdateLimits(VirtualCamera camera, Vector2 piece, HudObstacles? obstacles)
    {
        if (camera.Limits is not { } limits) return;
        var now = (camera, changes, Stands: squares.Length > 0 && Cell.At(piece) == from);
        if (now == known) return;
        var isNew = camera != known.Camera;
        known = now;
        var rig = camera.Rig;
        var before = isNew ? limits : rig.Limits ?? limits;
        rig.Limits = limits;
        if (now.Stands) rig.Limits = rig.ViewFrom(FindPlace(rig, obstacles));
        else rig.Limits = SKRect.Union(limits, before);
    }

    /// <summary>
    /// Returns the nearest camera position that shows all cells. If that is impossible, cells near the piece have priority.
    /// </summary>
    private Vector2 FindPlace(RigCamera rig, HudObstacles? obstacles)
    {
        var (aim, window) = (rig.Aim, rig.ViewFrom(default));
        SKRect[] covered = [.. obstacles?.GetBounds(window) ?? []];
        window = ExcludeFade(window);
        var place = aim;
        var boxes = new List<SKRect>();
        seen.Clear();
        foreach (var square in squares.Prepend(from).Concat(Goal is { } goal ? [goal] : []).Distinct())
        {
            boxes.Add(SKRect.Create(square.Corner.X + EdgeTolerance, square.Corner.Y + EdgeTolerance, 1 - 2 * EdgeTolerance,
                Units.CellDepth - 2 * EdgeTolerance));
            if (FindNearest(aim, boxes, window, covered) is { } next
                && ((square - from).Steps <= NearSteps || Vector2.Distance(next, aim) <= MaxShiftForFar))
            {
                place = next;
                seen.Add(square);
            }
            else
            {
                boxes.RemoveAt(boxes.Count - 1);
            }
        }
        return place;
    }

    /// <summary>
    /// Returns the position nearest to <paramref name="aim"/> from which all boxes are in the window and not covered, or null.
    /// </summary>
    private static Vector2? FindNearest(Vector2 aim, List<SKRect> boxes, SKRect window, SKRect[] covered)
    {
        var room = new SKRect(
            boxes.Max(box => box.Right) - window.Right, boxes.Max(box => box.Bottom) - window.Bottom,
            boxes.Min(box => box.Left) - window.Left, boxes.Min(box => box.Top) - window.Top);
        if (room.Left > room.Right || room.Top > room.Bottom) return null;
        SKRect[] blocked = [.. boxes.SelectMany(_ => covered, (box, control) =>
            new SKRect(box.Left - control.Right, box.Top - control.Bottom, box.Right - control.Left, box.Bottom - control.Top))];
        // The nearest free position is level with the desired one or in a corner between two blocked boxes. So only the lines along their
        // edges need a test.
        var rows = Lines(aim.Y, room.Top, room.Bottom, blocked.SelectMany(box => (float[])[box.Top, box.Bottom]));
        Vector2? nearest = null;
        var distance = float.PositiveInfinity;
        foreach (var x in Lines(aim.X, room.Left, room.Right, blocked.SelectMany(box => (float[])[box.Left, box.Right])))
        {
            foreach (var y in rows)
            {
                var away = Vector2.Distance(new(x, y), aim);
                if (away >= distance) break;
                if (Array.Exists(blocked, box => IsInside(box, x, y))) continue;
                (nearest, distance) = (new(x, y), away);
            }
        }
        return nearest;
    }

    /// <summary>Returns the coordinates between two ends where a free position can begin, nearest first.</summary>
    private static float[] Lines(float aim, float low, float high, IEnumerable<float> edges) =>
        [.. edges.Where(edge => edge > low && edge < high).Append(Math.Clamp(aim, low, high)).Distinct().OrderBy(edge => MathF.Abs(edge - aim))];

    /// <summary>Returns whether the point is inside the box. Its edge does not count.</summary>
    private static bool IsInside(SKRect box, float x, float y)
    {
        const float epsilon = 0.001f;
        return x > box.Left + epsilon && x < box.Right - epsilon && y > box.Top + epsilon && y < box.Bottom - epsilon;
    }
}
