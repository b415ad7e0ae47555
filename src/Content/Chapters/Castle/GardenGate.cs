namespace Pawnhollow.Content;

/// <summary>A low gate behind a battle board. It shows the player what it can win there, the exit, and opens with the victory.</summary>
public sealed class GardenGate : Component, IVisibleReward
{
    [Child] private readonly Animator animator = null!;

    /// <summary>The battle that opens the gate.</summary>
    public BattleRuler? Fight { get; set; }

    /// <summary>Creates the animator of the gate.</summary>
    public static Animator States() => new(new("Shut"), new("Open", "opened") { While = "isOpen" }, new("Opening", "open") { Then = "Open" });

    protected override void OnStarted()
    {
        if (Fight is not { } fight) return;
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
