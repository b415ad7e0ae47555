/*
 * Plays each state as a tween of the camera's size through GameObject.Play.
 */
namespace Pawnhollow.Shelf;

/// <summary>Animates the size of a camera's view.</summary>
public sealed class CameraAnimator : StateAnimator<CameraState>
{
    [Self] private readonly Camera camera = null!;

    protected override Task Apply(CameraState state, bool atOnce, CancellationToken token)
    {
        // Captured once, because the callback overwrites camera.Size while the tween runs.
        var from = camera.Size;
        return GameObject.Play(atOnce ? 0 : state.Duration, state.Ease, t => camera.Size = Tweens.Lerp(from, state.Size, t), token);
    }
}
