using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A paper layer with plants in a lower corner of the window, as at the edge of a pop-up book. It goes aside as far as
/// it would hide squares of the board in play.
/// </summary>
internal sealed class SidePaper(bool isLeft) : Component
{
    /// <summary>The sheet on which it is drawn, in pixels.</summary>
    private static readonly Vector2 Sheet = new(320, 420);

    /// <summary>How far it reaches into the window, in pixels, at heights above the lower edge.</summary>
    private static readonly (float Height, float Width)[] Outline = [(0, 250), (60, 240), (120, 205), (160, 165), (180, 120), (200, 50), (215, 0)];

    [Inject(Optional = true)] private readonly CameraSystem? cameras = null;

    private float aside = -1;
    private float speed;

    protected override void LateStep()
    {
        if (Game.Display.Camera is not { } camera) return;
        var scale = camera.Size * 2 / Units.ReferenceSize.Y;
        var view = camera.View;
        var corner = new Vector2(isLeft ? view.Left : view.Right, view.Top);
        var wanted = cameras?.Current?.Cells is { } cells ? Hidden(cells, corner, scale) : 0;
        aside = aside < 0 ? wanted : Smoothing.Follow(aside, wanted, ref speed, 0.35f, Game.Clock.Delta);
        var shift = isLeft ? -aside : aside - Sheet.X;
        Thing.Position = corner + new Vector2(shift, Sheet.Y) * scale - camera.Thing.WorldPosition;
        Thing.Scale = new Vector2(scale * Units.PixelsPerUnit);
    }

    /// <summary>How many pixels too far it reaches over these squares.</summary>
    private float Hidden(IReadOnlySet<Cell> cells, Vector2 corner, float scale)
    {
        var most = 0f;
        foreach (var cell in cells)
        {
            var height = (cell.Corner.Y - corner.Y) / scale;
            if (height < -Units.PixelsPerUnit || height > Outline[^1].Height) continue;
            var room = (isLeft ? cell.Corner.X - corner.X : corner.X - cell.Corner.X - 1) / scale;
            most = MathF.Max(most, WidthAt(height) - room);
        }
        return MathF.Min(most, Sheet.X);
    }

    private static float WidthAt(float height)
    {
        var next = Array.FindIndex(Outline, point => point.Height > height);
        if (next <= 0) return next < 0 ? 0 : Outline[0].Width;
        var (from, to) = (Outline[next - 1], Outline[next]);
        return float.Lerp(from.Width, to.Width, (height - from.Height) / (to.Height - from.Height));
    }
}
