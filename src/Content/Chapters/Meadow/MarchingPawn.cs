using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A pawn that marches on the spot, which is heard only near by. When the player wants to push him aside, he looks up at the sleeper that
/// blocks him.
/// </summary>
public sealed class MarchingPawn : Component, IBarrier
{
    private const double Beat = 0.5;
    private const float Near = 4;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardJail pawn = null!;
    [Child("Pawn")] private readonly Animator animator = null!;

    private bool hasAsked;

    public bool IsClosed => !pawn.Open;

    /// <summary>Whether the player has seen that he can't go on, and he still can't.</summary>
    public bool AsksForHelp => hasAsked && IsClosed;

    public void Refuse()
    {
        hasAsked = true;
        _ = animator.Play("Look");
        Game.Sounds.PlayAt(GameObject.WorldPosition, "hum-pawn");
        GameObject.Scene.All<Snail>().MinBy(snail => Vector2.DistanceSquared(snail.GameObject.WorldPosition, GameObject.WorldPosition))?.TurnInSleep();
    }

    protected override void OnEnabled() => _ = Run(async () =>
    {
        while (!pawn.Open)
        {
            await Seconds(Beat);
            if (players.Player is { } player && Vector2.Distance(player.GameObject.WorldPosition, GameObject.WorldPosition) < Near)
                Game.Sounds.PlayAt(GameObject.WorldPosition, "tap", 0.3f);
        }
    });
}
