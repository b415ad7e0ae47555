namespace Pawnhollow.Galleries;

/// <summary>Plays animation clips in a loop, one after the other.</summary>
public sealed class Performer(params string[] clips) : Component
{
    private const double Pause = 0.4;

    [Self] private readonly Animator animator = null!;

    protected override void OnEnabled() => _ = Run(async () =>
    {
        while (true)
        {
            foreach (var clip in clips)
            {
                await animator.Play(clip);
                await Seconds(Pause);
            }
        }
    });

    protected override void OnDisabled() => StopRoutines();
}
