using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Looks at the board of a match. While one plays, that is as large as the window allows, with room for the heads of the last row.
/// </summary>
internal sealed class MatchCamera : Component
{
    /// <summary>
    /// How far the middle of the picture lies above that of the board, since heads reach further than the edge in front. In a high window
    /// there is more to see below.
    /// </summary>
    private const float Above = 0.15f;

    /// <summary>The same while one plays in another window: there is a strip of land behind the board.</summary>
    private const float AboveInMatch = 0.27f;

    /// <summary>The same for a child to whom everybody stands on their heads: those reach over the edge in front.</summary>
    private const float AboveHeads = 0.17f;

    /// <summary>How long it takes to make room on the other side, where heads are when everybody stands on them.</summary>
    private const float TurningTime = 0.3f;

    [Self] private readonly Camera camera = null!;
    [Inject] private readonly MultiplayerBoard view = null!;

    private float nearness;
    private float above = Above;
    private float speed;

    /// <summary>Comes nearer for a match, or goes back.</summary>
    public async Task Zoom(bool isPlaying, double seconds)
    {
        var (from, to) = (nearness, isPlaying ? 1 : 0);
        if (seconds > 0) await Tween(seconds, Ease.QuadInOut, t => nearness = float.Lerp(from, to, t));
        nearness = to;
    }

    protected override void LateUpdate()
    {
        var window = Game.Display;
        var nearest = window.Shape == ScreenShape.Portrait ? 1.1f : 1.03f;
        var size = window.CanvasSize.Y / Units.PixelsPerUnit / 2 / Tabletop.SizeIn(window);
        var wanted = window.Shape == ScreenShape.Portrait ? -Above
            : float.Lerp(Above, view.AreUpsideDown ? AboveHeads : AboveInMatch, nearness);
        above = Smoothing.Follow(above, wanted, ref speed, TurningTime, Game.Clock.RealDelta);
        GameObject.Position = ArenaBoard.Middle + new Vector2(0, above);
        camera.Size = size / float.Lerp(1, nearest, nearness);
    }
}
