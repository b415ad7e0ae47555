namespace Pawnhollow.Framework;

/// <summary>
/// Asks for a yes or a no. Without a no it only tells something, and Escape is as good as its answer. Otherwise Escape, the cross and
/// a touch beside it mean no.
/// </summary>
/// <example><code>
/// await screens.Ask(new Question("Login.NoInternet"));
/// if (await screens.Ask(new Question("Child.Delete", name) { Yes = "Child.DeleteYes", No = "Pebblecap.Cancel", IsGrave = true })) ...
/// </code></example>
public sealed class Question(string message, params object[] arguments) : Dialog<bool>(message, arguments, false)
{
    [Inject] private readonly Screens screens = null!;

    private Button? cancel;
    private Attempt? attempt;
    private WayOut? wayOut;

    public string Yes { get; init; } = "Pebblecap.Ok";

    /// <summary>The answer that changes nothing. An empty text is an answer too, without a word on it.</summary>
    public string? No { get; init; }

    /// <summary>Whether yes takes something away for good.</summary>
    public bool IsGrave { get; init; }

    /// <summary>Whether the no itself was touched, where leaving the question means something else.</summary>
    public bool IsDeclined { get; private set; }

    /// <summary>
    /// What yes begins. The question stays until it is done: its answers go, and the bud waits. A user who does not want to wait any longer can
    /// cancel it, or leave it alone once it can't turn back. The answer is no then.
    /// </summary>
    public Func<Attempt, Task>? Work { get; init; }

    protected override bool MayLeave => No is not null || base.MayLeave;

    public override void Leave()
    {
        if (attempt is null) base.Leave();
        else wayOut?.Leave();
    }

    protected override void Created()
    {
        base.Created();
        if (IsGrave) AddAnswer(Yes, () => _ = Run(Agree), "interface/children#answer-red");
        if (No is not null) AddAnswer(No, Decline, IsGrave ? "answer-gold" : "answer-word");
        // The one button of a message that waits gives up, and that is nobody's first wish.
        if (!IsGrave) AddAnswer(Yes, () => _ = Run(Agree), IsWaiting && No is null ? "answer-word" : "answer-gold");
        if (Work is null) return;
        cancel = AddAnswer("Pebblecap.Cancel", Leave);
        cancel.Thing.Active = false;
        wayOut = new WayOut(cancel, isOffered => IsAsking = isOffered, () => attempt is null or { IsGivenUp: true } ? null : attempt.IsCommitted,
            () => attempt?.GiveUp());
    }

    protected override void Escape()
    {
        if (attempt is not null || MayLeave) Leave();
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
            Give(true);
            return;
        }
        if (attempt is not null) return;
        using var begun = attempt = screens.Begin(Work);
        ShowWaiting(true);
        var patience = Run(() => wayOut!.Offer(0));
        try
        {
            if (await begun.Ended()) Give(true);
            else Close();
        }
        catch
        {
            // It can be tried again.
            patience.Stop();
            attempt = null;
            ShowWaiting(false);
            throw;
        }
    }

    /// <summary>While it works, its only answer is the way out, and that comes later.</summary>
    private void ShowWaiting(bool isWaiting)
    {
        IsAsking = !isWaiting;
        IsAtWork = isWaiting;
        foreach (var answer in Answers) answer.Thing.Active = answer == cancel == isWaiting;
    }
}
