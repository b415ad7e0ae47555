namespace Pawnhollow.Family;

/// <summary>
/// Asks a parent before a login whether the children who have played here come along into the account, or stay because the parent only visits.
/// Create one object for each visit to the login menu: it asks only once, even if a login fails.
/// </summary>
public sealed class TakeAlongQuestion(LocalPlayers players)
{
    /// <summary>Whether the parent has answered. If not, nobody had played here when the login began.</summary>
    public bool IsAnswered { get; private set; }

    /// <summary>Whether the children stay. False before the question, so that they come along if there was no need to ask.</summary>
    public bool IsVisitor { get; private set; }

    /// <summary>Whether the parent is asked only after the login. Until the answer, the children stay out of the account.</summary>
    public bool IsPostponed { get; private set; }

    /// <summary>Whether the question also comes after the parent has made a new account.</summary>
    public bool ConcernsNewAccount => IsVisitor || players.HadAccount;

    /// <summary>Postpones the question, unless the parent has answered "Yes" or nobody has played here.</summary>
    public async Task Postpone()
    {
        if (IsAnswered && !IsVisitor || (await players.Find()).Count == 0) return;
        IsAnswered = false;
        IsPostponed = IsVisitor = true;
    }

    /// <summary>Asks if anybody has played here. Returns false if the parent closes the question, which ends the login.</summary>
    /// <param name="ask">Shows a question. Returns null if the game has begun meanwhile; then the children stay.</param>
    /// <param name="account">Name of the account, if it is known already.</param>
    public async Task<bool> Ask(Func<Sheet<bool>, Task<bool?>> ask, string? account = null)
    {
        if (IsAnswered || await players.Find() is not { Count: > 0 } found) return true;
        var question = new Question("Login.TakeAlong.Message")
        {
            Title = "Login.TakeAlong.Title",
            Detail = account,
            Profiles = found,
            Yes = "Login.TakeAlong.Yes",
            No = "Login.TakeAlong.No",
            HasCloseButton = true,
            IsNeutral = true,
        };
        var answer = await ask(question);
        if (answer == false && !question.IsDeclined) return false;
        (IsAnswered, IsVisitor) = (true, answer != true);
        return true;
    }
}
