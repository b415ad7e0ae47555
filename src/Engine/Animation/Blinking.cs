/*
 * Starts an endless routine when enabled that waits two to six seconds, plays the additive "blink"
 * clip to its end and waits again, until disabling stops it.
 */
namespace Pawnhollow.Engine;

/// <summary>Makes a puppet blink at random intervals.</summary>
public sealed class Blinking : Component
{
    private const float Shortest = 2;
    private const float Longest = 6;

    [Self] private readonly Animator animator = null!;

    protected override void OnEnabled() => _ = Run(Blink);

    protected override void OnDisabled() => StopRoutines();

    private async Task Blink()
    {
        while (true)
        {
            await Seconds(Game.Random.Float(Shortest, Longest));
            await animator.PlayAdditive("blink");
        }
    }
}
