using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A paper layer with plants in a lower corner of the window, as at the edge of a pop-up book. It goes aside as far as
/// it would hide squares of the board in play.
/// </summary>
internal sealed class ForegroundCorner(bool isLeft) : Component
{
    /// <summary>The sheet on which it is drawn, in pixels.</summary>
    private static readonly Vector2 Sheet = new(320, 420);

    /// <summary>So few pixels of it are not seen.</summary>
    private const float Hair = 12;

    /// <summary>So many pixels it stays away from the squares of the board in play.</summary>
    private const float Gap = 14;

    /// <summary>Of a square one sees the side below it, and the piece that stands on it: so many pixels above its lower edge.</summary>
    private static readonly float[] Seen = [-15, 0, 36, 72, 110];

    /// <summary>How far it reaches into the window with its palm, in pixels, at heights above the lower edge.</summary>
    private readonly (float Height, float Width)[] outline = isLeft
        ? [(0, 250), (60, 240), (120, 205), (160, 165), (185, 120), (200, 155), (240, 195), (330, 180), (345, 140), (365, 0)]
        : [(0, 262), (60, 240), (120, 205), (160, 165), (240, 160), (285, 145), (302, 0)];

    [Inject(Optional = true)] private readonly CameraSystem? cameras = null;

    [Self] private readonly Puppet puppet = null!;

    private bool hasToy;
    private float aside = -1;
    private float speed;

    /// <summary>
    /// Shows what children have left on the beach in place of the palm. To change that, it goes out of the window for a moment.
    /// </summary>
    public bool WantsToy { get; set; }

    protected override void LateUpdate()
    {
        if (Game.Display.Camera is not { } camera) return;
        var view = camera.View;
        // In a high window it stays small, so that it leaves the middle to the board.
        var scale = MathF.Min(view.Width / Units.ReferenceSize.X, view.Height / Units.ReferenceSize.Y);
        var corner = new Vector2(isLeft ? view.Left : view.Right, view.Top);
        var wanted = cameras is null ? 0 : Hidden(cameras.Squares, corner, scale);
        if (WantsToy != hasToy)
        {
            if (aside < 0 || aside > Sheet.X - Hair) Change();
            else wanted = Sheet.X;
        }
        aside = aside < 0 ? wanted : Smoothing.Follow(aside, wanted, ref speed, 0.35f, Game.Clock.RealDelta);
        var shift = isLeft ? -aside : aside - Sheet.X;
        GameObject.Position = corner + new Vector2(shift, Sheet.Y) * scale - camera.GameObject.WorldPosition;
        GameObject.Scale = new Vector2(scale * Units.PixelsPerUnit);
    }

    private void Change()
    {
        hasToy = WantsToy;
        foreach (var part in (string[])["shadow", "all"])
        {
            puppet.Show("1-" + part, !hasToy);
            puppet.Show("toy-" + part, hasToy);
        }
    }

    /// <summary>How many pixels too far it reaches over these squares.</summary>
    private float Hidden(IEnumerable<Cell> cells, Vector2 corner, float scale)
    {
        var most = 0f;
        foreach (var cell in cells)
        {
            var room = (isLeft ? cell.Corner.X - corner.X : corner.X - cell.Corner.X - 1) / scale - Gap;
            foreach (var above in Seen)
            {
                var height = (cell.Corner.Y - corner.Y + above / Units.PixelsPerUnit) / scale;
                if (height >= 0 && height <= outline[^1].Height) most = MathF.Max(most, WidthAt(height) - room);
            }
        }
        return MathF.Min(most, Sheet.X);
    }

    private float WidthAt(float height)
    {
        var next = Array.FindIndex(outline, point => point.Height > height);
        if (next <= 0) return next < 0 ? 0 : outline[0].Width;
        var (from, to) = (outline[next - 1], outline[next]);
        return float.Lerp(from.Width, to.Width, (height - from.Height) / (to.Height - from.Height));
    }
}
