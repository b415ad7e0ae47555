using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// The camera of a match. During play the board is as large as the window allows, with room for the heads of the last row.
/// </summary>
internal sealed class MatchCamera : Component
{
    /// <summary>
    /// Height of the view above the middle of the board, because heads reach beyond its far edge. In a portrait window the view is as far
    /// below the middle, where there is more to see.
    /// </summary>
    private const float Above = 0.15f;

    /// <summary>
    /// Height of the view during play, except in a portrait window. It is larger, because there is a strip of land behind the board.
    /// </summary>
    private const float AboveInMatch = 0.27f;

    /// <summary>
    /// Height of the view while the pieces are upside down for a player on the opposite side, because their heads reach over the near edge.
    /// </summary>
    private const float AboveUpsideDown = 0.17f;

    /// <summary>Time in which the view moves when the pieces are turned upside down, in seconds.</summary>
    private const float TurningTime = 0.3f;

    [Self] private readonly Camera camera = null!;
    [Inject] private readonly MultiplayerBoard view = null!;

    private float nearness;
    private float above = Above;
    private float speed;

    /// <summary>Moves closer for a match, or back.</summary>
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
        var size = window.CanvasSize.Y / Units.PixelsPerUnit / 2;
        var wanted = window.Shape == ScreenShape.Portrait ? -Above
            : float.Lerp(Above, view.IsUpsideDown ? AboveUpsideDown : AboveInMatch, nearness);
        above = Smoothing.Follow(above, wanted, ref speed, TurningTime, Game.Clock.RealDelta);
        GameObject.Position = ArenaBoard.Middle + new Vector2(0, above);
        camera.Size = size / float.Lerp(1, nearest, nearness);
    }
}
