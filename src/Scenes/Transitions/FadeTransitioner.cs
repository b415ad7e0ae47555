/*
 * Fades by writing the element's opacity on each step of a real-time tween, starting hidden.
 */
namespace Pawnhollow.Scenes;

/// <summary>Lets its element appear over the screen and disappear again.</summary>
public sealed class FadeTransitioner : MonoTransitioner
{
    [Self] private readonly Element element = null!;

    public double Duration { get; set; } = 0.3;

    public override Task Intro(CancellationToken token = default) => Fade(0, 1, token);

    /// <summary>
    /// Starts from the present opacity, so after an intro stopped at 0.4 it fades from there
    /// without a jump.
    /// </summary>
    public override Task Outro(CancellationToken token = default) => Fade(element.Opacity, 0, token);

    protected override void Created() => element.Opacity = 0;

    private Task Fade(float from, float to, CancellationToken token) =>
        Run(async () => await RealTween(Duration, Ease.SineInOut, t => element.Opacity = from + (to - from) * t, token)).AsTask();
}
