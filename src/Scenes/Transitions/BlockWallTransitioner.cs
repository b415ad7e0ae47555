/*
 * Drives the wall through one linear real-time tween for each direction, scaling the tween's
 * progress to the wall's own time.
 */
namespace Pawnhollow.Scenes;

/// <summary>Covers the screen with a <see cref="BlockWall"/>, with new random blocks each time.</summary>
public sealed class BlockWallTransitioner : MonoTransitioner
{
    [Child] private readonly BlockWall wall = null!;

    public Ease IntroEase { get; set; } = Ease.CubicOut;

    public Ease OutroEase { get; set; } = Ease.CubicIn;

    public override Task Intro(CancellationToken token = default) => Run(async () =>
    {
        wall.Build();
        // Linear because the wall applies IntroEase itself; with a Duration of 2, t = 0.5 calls
        // Close(1, IntroEase).
        await RealTween(wall.Duration, Ease.Linear, t => wall.Close(t * wall.Duration, IntroEase), token);
    }).AsTask();

    public override Task Outro(CancellationToken token = default) =>
        Run(async () => await RealTween(wall.Duration, Ease.Linear, t => wall.Open(t * wall.Duration, OutroEase), token)).AsTask();
}
