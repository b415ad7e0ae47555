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
    public string Yes { get; init; } = "Pebblecap.Ok";

    /// <summary>The answer that changes nothing. An empty text is an answer too, without a word on it.</summary>
    public string? No { get; init; }

    /// <summary>Whether yes takes something away for good.</summary>
    public bool IsGrave { get; init; }

    /// <summary>What yes begins. The question stays until it is done: its answers go, and the bud waits.</summary>
    public Func<Task>? Work { get; init; }

    protected override bool MayLeave => No is not null || base.MayLeave;

    protected override void Created()
    {
        base.Created();
        if (IsGrave) AddAnswer(Yes, () => _ = Run(Agree), "interface/children#answer-red");
        if (No is not null) AddAnswer(No, Close, IsGrave ? "answer-gold" : "answer-word");
        // The one button of a message that waits gives up, and that is nobody's first wish.
        if (!IsGrave) AddAnswer(Yes, () => _ = Run(Agree), IsWaiting && No is null ? "answer-word" : "answer-gold");
    }

    protected override void Escape()
    {
        if (MayLeave) Leave();
        else _ = Run(Agree);
    }

    private async Task Agree()
    {
        if (Work is not null)
        {
            if (!IsAsking) return;
            IsAsking = false;
            IsWaiting = true;
            try
            {
                await Work();
            }
            catch
            {
                // It can be tried again.
                IsAsking = true;
                IsWaiting = false;
                throw;
            }
        }
        Give(true);
    }
}
