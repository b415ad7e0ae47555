namespace Pawnhollow.Family;

/// <summary>Keeps small children away from what is for adults: the account, the settings and pages in the browser.</summary>
public sealed class ParentGate(Screens screens, Game game, IAnalytics analytics)
{
    /// <summary>Time after which an adult may have left the computer to a child, with the settings still open.</summary>
    private static readonly TimeSpan MaxAdultTime = TimeSpan.FromMinutes(5);

    private DateTimeOffset? passedAt;

    /// <summary>Asks again if the gate was passed long ago. Call this before anything that can't be undone.</summary>
    public async Task<bool> Renew() => passedAt is not { } time || (game.Calendar.GetUtcNow() - time).Duration() < MaxAdultTime || await AskYearOfBirth();

    public async Task<bool> AskYearOfBirth()
    {
        analytics.LogEvent("Reach Parent Gate Screen");
        var gate = new YearOfBirthGate();
        if (await screens.Ask(gate))
        {
            analytics.LogEvent("Parent Gate Passed Age Validation");
            // Use the calendar: the game clock stops while the computer sleeps.
            passedAt = game.Calendar.GetUtcNow();
            return true;
        }
        if (gate.HasFailed) analytics.LogEvent("Parent Gate Failed Age Validation");
        analytics.LogEvent("Parent Gate Closed Without Verifying Age");
        return false;
    }
}
