namespace Pawnhollow.Framework;

/// <summary>
/// Asks for a yes or a no. Without a no it only tells something, and Escape is as good as its answer. Otherwise Escape, the cross and
/// a touch beside it mean no.
/// </summary>
/// <example><code>
/// await screens.Ask(new Question("Login.NoInternet"));
/// if (await screens.Ask(new Question("Child.Delete", name) { Yes = "Child.DeleteYes", No = "Pebblecap.Cancel", IsDestructive = true })) ...
/// </code></example>
public sealed class Question(string message, params object[] arguments) : Dialog<bool>(message, arguments, false)
{
    [Inject] private readonly Screens screens = null!;

    private Button? cancel;
    private PendingOperation? pendingOperation;
    private DelayedCancelButton? delayedCancelButton;

    public string Yes { get; init; } = "Pebblecap.Ok";

    /// <summary>The answer that changes nothing. An empty text is an answer too, without a word on it.</summary>
    public string? No { get; init; }

    /// <summary>Whether yes takes something away for good.</summary>
    public bool IsDestructive { get; init; }

    /// <summary>Whether the no itself was touched, where leaving the question means something else.</summary>
    public bool IsDeclined { get; private set; }

    /// <summary>
    /// What yes begins. The question stays until it is done: its answers go, and the bud waits. A user who does not want to wait any longer can
    /// cancel it, or leave it alone once it can't turn back. The answer is no then.
    /// </summary>
    public Func<PendingOperation, Task>? Work { get; init; }

    protected override bool CanClose => No is not null || base.CanClose;

    public override void RequestClose()
    {
        if (pendingOperation is null) base.RequestClose();
        else delayedCancelButton?.Leave();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (IsDestructive) AddAnswer(Yes, () => _ = Run(Agree), "interface/children#answer-red");
        if (No is not null) AddAnswer(No, Decline, IsDestructive ? "answer-gold" : "answer-word");
        // The one button of a message that waits gives up, and that is nobody's first wish.
        if (!IsDestructive) AddAnswer(Yes, () => _ = Run(Agree), IsWaiting && No is null ? "answer-word" : "answer-gold");
        if (Work is null) return;
        cancel = AddAnswer("Pebblecap.Cancel", RequestClose);
        cancel.GameObject.Active = false;
        delayedCancelButton = new DelayedCancelButton(cancel, isOffered => IsAsking = isOffered, () => pendingOperation is null or { IsAbandoned: true } ? null : pendingOperation.IsCommitted,
            () => pendingOperation?.StopWaiting());
    }

    protected override void Escape()
    {
        if (pendingOperation is not null || CanClose) RequestClose();
        else _ = Run(Agree);
    }

    private void Decline()
    {
        IsDeclined = true;
        Close();
    }

    private async Task Agree()
    {
        if (Work is null)
        {
            CloseWith(true);
            return;
        }
        if (pendingOperation is not null) return;
        using var begun = pendingOperation = screens.Begin(Work);
        ShowWaiting(true);
        var patience = Run(() => delayedCancelButton!.Offer(0));
        try
        {
            if (await begun.Ended()) CloseWith(true);
            else Close();
        }
        catch
        {
            // It can be tried again.
            patience.Stop();
            pendingOperation = null;
            ShowWaiting(false);
            throw;
        }
    }

    /// <summary>While it works, its only answer is the way out, and that comes later.</summary>
    private void ShowWaiting(bool isWaiting)
    {
        IsAsking = !isWaiting;
        IsAtWork = isWaiting;
        foreach (var answer in Answers) answer.GameObject.Active = answer == cancel == isWaiting;
    }
}
