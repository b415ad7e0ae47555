namespace Pawnhollow.Content;

/// <summary>
/// A low gate behind a battle board, which opens with the victory. It is visible before the battle, to show the player what it can win: the
/// exit.
/// </summary>
public sealed class GardenGate : Component, IVisibleReward
{
    [Child] private readonly Animator animator = null!;

    /// <summary>The battle that opens the gate.</summary>
    public BattleRuler? Battle { get; set; }

    public static Animator States() => new(new("Shut"), new("Open", "opened") { While = "isOpen" }, new("Opening", "open") { Then = "Open" });

    protected override void OnStarted()
    {
        if (Battle is not { } fight) return;
        animator.Set("isOpen", fight.IsWon);
        fight.BattleEnded += won =>
        {
            if (!won || animator.State != "Shut") return;
            _ = Run(async () =>
            {
                await animator.Play("Opening");
                animator.Set("isOpen", true);
            });
        };
    }
}
