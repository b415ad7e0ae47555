namespace Pawnhollow.Family;

/// <summary>Keeps small children away from what is for adults: the account, the settings and pages in the browser.</summary>
public sealed class ParentGate(Screens screens, IAnalytics analytics)
{
    public async Task<bool> AskYearOfBirth()
    {
        analytics.LogEvent("Reach Parent Gate Screen");
        var gate = new YearOfBirthGate();
        if (await screens.Ask(gate))
        {
            analytics.LogEvent("Parent Gate Passed Age Validation");
            return true;
        }
        if (gate.HasFailed) analytics.LogEvent("Parent Gate Failed Age Validation");
        analytics.LogEvent("Parent Gate Closed Without Verifying Age");
        return false;
    }
}
