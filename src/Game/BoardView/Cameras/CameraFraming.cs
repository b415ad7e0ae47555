using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Keeps the squares that the child may touch in sight: inside the window, before the mist of the horizon, and beside all controls. The view
/// goes aside as little as that takes, stays there while the piece walks, and comes back as soon as it can.
/// </summary>
internal sealed class CameraFraming
{
    /// <summary>The strip along the upper edge of the window in which the ground runs out, in pixels of the drawings.</summary>
    private const float Mist = 100;

    /// <summary>So much of the edge of a square may lie under a control, in units: there no finger aims.</summary>
    private const float Edge = 0.15f;

    /// <summary>Squares up to here always count: a knight jumps there.</summary>
    private const int Near = 2;

    /// <summary>For squares further away the view goes no further aside than this, in units. They come into view on the way there.</summary>
    private const float MaxForFar = 1.5f;

    private readonly HashSet<Cell> seen = [];
    private Cell from;
    private Cell[] squares = [];
    private int changes;
    private (VirtualCamera? Camera, int Changes, bool Stands) known;

    /// <summary>Whither the way leads, if the child wants to be shown that. It gets what room is left.</summary>
    public Cell? Goal
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            LookAgain();
        }
    }

    /// <summary>The squares for which there is room now.</summary>
    public IReadOnlySet<Cell> Seen => seen;

    /// <summary>The part of a view in which one sees all that stands there.</summary>
    public static SKRect BeforeMist(SKRect view) => view with { Bottom = view.Bottom - Mist / Units.ReferenceSize.Y * view.Height };

    /// <summary>The child's piece stands on a square and may go to others.</summary>
    public void Stand(Cell on, IEnumerable<Cell> moves)
    {
        Cell[] now = [.. moves.Distinct().OrderBy(cell => (cell - on).Steps)];
        if (on == from && now.SequenceEqual(squares)) return;
        (from, squares) = (on, now);
        LookAgain();
    }

    /// <summary>The piece sets off, or play has ended.</summary>
    public void Leave() => squares = [];

    /// <summary>The window or a control has another size.</summary>
    public void LookAgain() => changes++;

    /// <summary>Tells a view that follows the piece where to stay.</summary>
    public void Lead(VirtualCamera camera, Vector2 piece, HudObstacles? obstacles)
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

    /// <summary>The nearest place for a view from which all squares are seen, or as many as can be: those near the piece first.</summary>
    private Vector2 FindPlace(RigCamera rig, HudObstacles? obstacles)
    {
        var (aim, window) = (rig.Aim, rig.ViewFrom(default));
        SKRect[] covered = [.. obstacles?.GetBounds(window) ?? []];
        window = BeforeMist(window);
        var place = aim;
        var boxes = new List<SKRect>();
        seen.Clear();
        foreach (var square in squares.Prepend(from).Concat(Goal is { } goal ? [goal] : []).Distinct())
        {
            boxes.Add(SKRect.Create(square.Corner.X + Edge, square.Corner.Y + Edge, 1 - 2 * Edge, Units.CellDepth - 2 * Edge));
            if (FindNearest(aim, boxes, window, covered) is { } next
                && ((square - from).Steps <= Near || Vector2.Distance(next, aim) <= MaxForFar))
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

    /// <summary>The place nearest to this one from which all boxes lie inside the window and beside what is covered in it.</summary>
    private static Vector2? FindNearest(Vector2 aim, List<SKRect> boxes, SKRect window, SKRect[] covered)
    {
        var room = new SKRect(
            boxes.Max(box => box.Right) - window.Right, boxes.Max(box => box.Bottom) - window.Bottom,
            boxes.Min(box => box.Left) - window.Left, boxes.Min(box => box.Top) - window.Top);
        if (room.Left > room.Right || room.Top > room.Bottom) return null;
        SKRect[] barred = [.. boxes.SelectMany(_ => covered, (box, control) =>
            new SKRect(box.Left - control.Right, box.Top - control.Bottom, box.Right - control.Left, box.Bottom - control.Top))];
        // The nearest free place lies in line with the one that was wanted, or in a corner between two barred boxes. So only the lines
        // along their edges have to be tried.
        var rows = Lines(aim.Y, room.Top, room.Bottom, barred.SelectMany(box => (float[])[box.Top, box.Bottom]));
        Vector2? nearest = null;
        var distance = float.PositiveInfinity;
        foreach (var x in Lines(aim.X, room.Left, room.Right, barred.SelectMany(box => (float[])[box.Left, box.Right])))
        {
            foreach (var y in rows)
            {
                var away = Vector2.Distance(new(x, y), aim);
                if (away >= distance) break;
                if (Array.Exists(barred, box => IsInside(box, x, y))) continue;
                (nearest, distance) = (new(x, y), away);
            }
        }
        return nearest;
    }

    /// <summary>Where a free place can begin between two ends, the nearest first.</summary>
    private static float[] Lines(float aim, float low, float high, IEnumerable<float> edges) =>
        [.. edges.Where(edge => edge > low && edge < high).Append(Math.Clamp(aim, low, high)).Distinct().OrderBy(edge => MathF.Abs(edge - aim))];

    /// <summary>A place on the edge is free.</summary>
    private static bool IsInside(SKRect box, float x, float y)
    {
        const float hair = 0.001f;
        return x > box.Left + hair && x < box.Right - hair && y > box.Top + hair && y < box.Bottom - hair;
    }
}
