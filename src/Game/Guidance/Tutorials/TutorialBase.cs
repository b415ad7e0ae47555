namespace Pawnhollow;

/// <summary>
/// Base class for tutorials on boards. <see cref="TutorialManager"/> calls the methods in the order Setup, Start, Update, End. A complete
/// tutorial is never shown again.
/// </summary>
public abstract class TutorialBase : Component
{
    private CancellationTokenSource? cancellation;

    [Stored("isComplete")] public bool IsComplete { get; protected set; }

    public bool IsCancelled => cancellation is not { IsCancellationRequested: false };

    /// <summary>Whether the tutorial may start when the player's piece enters its cells.</summary>
    public virtual bool ConditionsAreInPlace => false;

    protected TutoHand HandTuto { get; private set; } = null!;

    protected CancellationToken Token { get; private set; }

    public virtual async Task SetupTuto(TutoHand hand, CancellationTokenSource cts)
    {
        (HandTuto, cancellation, Token) = (hand, cts, cts.Token);
        await Frame(Token);
    }

    public virtual async Task StartTuto() => await Frame(Token);

    /// <summary>Runs until the player has done what the tutorial explains.</summary>
    public virtual async Task UpdateTuto() => await Frame(Token);

    public virtual async Task EndTuto() => await Frame(Token);

    /// <summary>Cancels the tutorial at any step. It can be shown again.</summary>
    public virtual void Cancel()
    {
        if (!IsCancelled) cancellation!.Cancel();
    }

    protected override void OnDestroyed() => Cancel();
}
