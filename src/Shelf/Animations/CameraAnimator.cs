namespace Pawnhollow.Shelf;

/// <summary>Lets a camera show more or less of the world.</summary>
public sealed class CameraAnimator : StateAnimator<CameraState>
{
    [Self] private readonly Camera camera = null!;

    protected override Task Apply(CameraState state, bool atOnce, CancellationToken token)
    {
        var from = camera.Size;
        return GameObject.Play(atOnce ? 0 : state.Duration, state.Ease, t => camera.Size = Tweens.Lerp(from, state.Size, t), token);
    }
}
