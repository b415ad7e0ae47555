namespace Pawnhollow.Family;

/// <summary>Finds the current season. Only the remote configuration decides, not the calendar.</summary>
public sealed class SeasonalityManager(SplitToolService splitTool, Log log)
{
    /// <summary>Configuration key of the launchpad's season.</summary>
    public const string Launchpad = "mobile.kids.launchpad_seasonality";

    /// <summary>Returns the current season, or null if there is none or the service can't be reached.</summary>
    public async Task<T?> FetchSeason<T>(string key) where T : Season
    {
        var found = await splitTool.Get<T>(key);
        return found.Match<T?>(season => season, problem =>
        {
            log.Info($"There is no season: {problem.Message}");
            return null;
        });
    }
}
