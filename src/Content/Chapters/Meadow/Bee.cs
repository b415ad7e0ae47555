using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Hums at its hive until a piece lands on a lily, and then dances over that.</summary>
public sealed class Bee : Component
{
    private const float Height = 0.9f;

    [Child] private readonly Animator animator = null!;

    private Vector2 home;

    public void DanceOver(Vector2 place)
    {
        StopRoutines();
        _ = Run(async () =>
        {
            // Keep each bee on its own side of the lily.
            var side = home.X < place.X ? -0.45f : 0.45f;
            await GameObject.MoveInWorld(place + new Vector2(side, Height), 0.7, Ease.QuadInOut);
            await animator.Play("dance");
            await Seconds(1);
            await GameObject.MoveInWorld(home, 1.6, Ease.QuadInOut);
        });
    }

    protected override void OnStarted() => home = GameObject.WorldPosition;
}
