namespace Pawnhollow.Family;

/// <summary>Keeps from small children what is for grown-ups: their account by the year of birth, pages in the browser by a shape.</summary>
public sealed class ParentsGates(Screens screens, IAnalytics? analytics = null)
{
    public async Task<bool> AskYearOfBirth()
    {
        analytics?.LogEvent("Reach Parent Gate Screen");
        var gate = new YearOfBirthGate();
        if (await screens.Ask(gate))
        {
            analytics?.LogEvent("Parent Gate Passed Age Validation");
            return true;
        }
        if (gate.HasFailed) analytics?.LogEvent("Parent Gate Failed Age Validation");
        analytics?.LogEvent("Parent Gate Closed Without Verifying Age");
        return false;
    }

    public Task<bool> AskShape()
    {
        var (gate, retries) = (new ShapesGate(), 0);
        gate.Missed += shapes => analytics?.LogEvent("Parental Gate Retry", new Dictionary<string, object>
        {
            ["retries:"] = $"{++retries}",
            ["requested_shape"] = shapes.Wanted,
            ["wrongly_chosen_shape"] = shapes.Touched,
        });
        return screens.Ask(gate);
    }
}
