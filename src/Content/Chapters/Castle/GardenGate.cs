namespace Pawnhollow.Content;

/// <summary>A low gate behind the field of a fight. The child sees there what it can win: the way on. Once it has won, the gate stands open.</summary>
public sealed class GardenGate : Component, IVisibleReward
{
    [Child] private readonly Animator animator = null!;

    /// <summary>The fight that opens it.</summary>
    public BattleRuler? Fight { get; set; }

    /// <summary>How it moves.</summary>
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
