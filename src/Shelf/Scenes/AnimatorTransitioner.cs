namespace Pawnhollow.Shelf;

/// <summary>Covers the screen with an animation. Waits for the configured durations, not for the end of the animation.</summary>
public sealed class AnimatorTransitioner(string introTrigger, string outroTrigger) : MonoTransitioner
{
    [Child] private readonly Animator animator = null!;

    public double IntroDuration { get; set; } = 0.4;

    public double OutroDuration { get; set; } = 0.4;

    public override Task Intro(CancellationToken token = default) => Play(introTrigger, IntroDuration, token);

    public override Task Outro(CancellationToken token = default) => Play(outroTrigger, OutroDuration, token);

    /// <summary>The cover must keep moving while the game is paused.</summary>
    protected override void OnCreated() => animator.GameObject.IgnoresPause = true;

    private async Task Play(string trigger, double duration, CancellationToken token)
    {
        animator.Trigger(trigger);
        await RealSeconds(duration, token);
    }
}
