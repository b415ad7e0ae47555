namespace Pawnhollow;

/// <summary>
/// A lesson on the boards. Its steps are called one after the other; the third lasts until the child has done what it is about. A
/// complete one is never given again.
/// </summary>
public abstract class TutorialBase : Component
{
    private CancellationTokenSource? cancellation;

    [Stored("isComplete")] public bool IsComplete { get; protected set; }

    public bool IsCancelled => cancellation is not { IsCancellationRequested: false };

    /// <summary>Whether it may begin when the child comes to its place.</summary>
    public virtual bool ConditionsAreInPlace => false;

    protected TutoHand HandTuto { get; private set; } = null!;

    protected CancellationToken Token { get; private set; }

    public virtual async Task SetupTuto(TutoHand hand, CancellationTokenSource cts)
    {
        (HandTuto, cancellation, Token) = (hand, cts, cts.Token);
        await Frame(Token);
    }

    public virtual async Task StartTuto() => await Frame(Token);

    /// <summary>Lasts until the child has done what the lesson is about.</summary>
    public virtual async Task UpdateTuto() => await Frame(Token);

    public virtual async Task EndTuto() => await Frame(Token);

    /// <summary>Ends it, wherever it is. It can be given again.</summary>
    public virtual void Cancel()
    {
        if (!IsCancelled) cancellation!.Cancel();
    }

    protected override void OnDestroyed() => Cancel();
}
