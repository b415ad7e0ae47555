using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Foreground layer with plants in a lower corner of the window. It moves aside if it would hide cells of the current board.
/// </summary>
internal sealed class ForegroundCorner(bool isLeft) : Component
{
    /// <summary>Size of the drawing, in pixels.</summary>
    private static readonly Vector2 Sheet = new(320, 420);

    /// <summary>If at most this many pixels are left in the window, the drawing counts as hidden.</summary>
    private const float HiddenRemainder = 12;

    /// <summary>Minimum distance to the cells of the current board, in pixels.</summary>
    private const float Gap = 14;

    /// <summary>
    /// Heights at which a cell must stay visible, in pixels above its lower edge: from its front side to the head of a piece on it.
    /// </summary>
    private static readonly float[] Seen = [-15, 0, 36, 72, 110];

    /// <summary>Outline of the drawing: its width at heights above the lower edge of the window, in pixels.</summary>
    private readonly (float Height, float Width)[] outline = isLeft
        ? [(0, 250), (60, 240), (120, 205), (160, 165), (185, 120), (200, 155), (240, 195), (330, 180), (345, 140), (365, 0)]
        : [(0, 262), (60, 240), (120, 205), (160, 165), (240, 160), (285, 145), (302, 0)];

    [Inject(Optional = true)] private readonly CameraSystem? cameras = null;

    [Self] private readonly Puppet puppet = null!;

    private bool hasToy;
    private float aside = -1;
    private float speed;

    /// <summary>Shows beach toys instead of the palm. The layer leaves the window for a moment to swap them.</summary>
    public bool ShowsToys { get; set; }

    protected override void LateUpdate()
    {
        if (Game.Display.Camera is not { } camera) return;
        var view = camera.View;
        // Scale by the smaller side: in a high window the layer must leave the middle to the board.
        var scale = MathF.Min(view.Width / Units.ReferenceSize.X, view.Height / Units.ReferenceSize.Y);
        var corner = new Vector2(isLeft ? view.Left : view.Right, view.Top);
        var wanted = cameras is null ? 0 : GetOverlap(cameras.CellsToKeepVisible, corner, scale);
        if (ShowsToys != hasToy)
        {
            if (aside < 0 || aside > Sheet.X - HiddenRemainder) Change();
            else wanted = Sheet.X;
        }
        aside = aside < 0 ? wanted : Smoothing.Follow(aside, wanted, ref speed, 0.35f, Game.Clock.RealDelta);
        var shift = isLeft ? -aside : aside - Sheet.X;
        GameObject.Position = corner + new Vector2(shift, Sheet.Y) * scale - camera.GameObject.WorldPosition;
        GameObject.Scale = new Vector2(scale * Units.PixelsPerUnit);
    }

    private void Change()
    {
        hasToy = ShowsToys;
        foreach (var part in (string[])["shadow", "all"])
        {
            puppet.Show("1-" + part, !hasToy);
            puppet.Show("toy-" + part, hasToy);
        }
    }

    /// <summary>Returns by how many pixels the layer must move aside to uncover these cells.</summary>
    private float GetOverlap(IEnumerable<Cell> cells, Vector2 corner, float scale)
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
