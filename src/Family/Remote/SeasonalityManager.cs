namespace Pawnhollow.Family;

/// <summary>Knows which season it is. The services alone say so: nothing here looks at a calendar.</summary>
public sealed class SeasonalityManager(SplitToolService splitTool, Log log)
{
    /// <summary>Under which the season of the launchpad stands in the configuration.</summary>
    public const string Launchpad = "mobile.kids.launchpad_seasonality";

    /// <summary>Null when there is none, or when no service can be asked.</summary>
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
