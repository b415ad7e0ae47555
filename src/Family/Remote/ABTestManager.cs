using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>Reads the account's A/B test groups from the remote configuration and reports them to analytics.</summary>
public sealed class ABTestManager(
    SplitToolService splitTool, FamilyLoginAccessController login, RoutineScope routineScope, Log log, IAnalytics analytics) : IStartable
{
    /// <summary>A key that contains this text, at any position, is an experiment.</summary>
    private const string SplitToolExperimentPrefix = "experiment";

    /// <summary>Maximum number of experiments. Each analytics event carries the groups of all, and the service reads no more.</summary>
    private const int MaxExperiments = 50;

    /// <summary>Maximum length of the name of an experiment or a group. The service does not read longer ones.</summary>
    private const int LongestName = 100;

    /// <summary>Reports the groups whenever an account signs in.</summary>
    public void Start() => login.CurrentUserChanged += user =>
    {
        if (user is not null) _ = routineScope.Run(() => FetchExperiments());
    };

    /// <summary>
    /// Reports the groups to analytics. Fetches them first if there are none yet; without a connection, those of an earlier session are reported.
    /// </summary>
    public async Task FetchExperiments(bool forceRefresh = false)
    {
        if (await splitTool.GetSplitToolData(forceRefresh: forceRefresh) is { } answer) UpdateUserAnalyticsBasedOnExperiments(answer);
    }

    /// <summary>Returns the group of an experiment, as text or parsed from JSON, if the service has answered in this session.</summary>
    public Result<T, Exception> GetExperimentValue<T>(string experimentName)
    {
        if (splitTool.GetSplitToolString(experimentName) is not { Length: > 0 } text) return new KeyNotFoundException("Experiment not found");
        if (text is T same) return same;
        try
        {
            return JToken.Parse(text).ToObject<T>()!;
        }
        catch (Exception exception)
        {
            return exception;
        }
    }

    private void UpdateUserAnalyticsBasedOnExperiments(SplitToolResponse answer)
    {
        if (answer.Content is not { } content)
        {
            log.Warn("The remote configuration has no content, so no experiment groups were reported to analytics.");
            return;
        }
        var groups = content.Where(one => one.Key.Contains(SplitToolExperimentPrefix, StringComparison.Ordinal))
            .Select(one => (Name: one.Key, Group: (one.Value as JValue)?.Value as string))
            .Where(one => one.Name.Length <= LongestName && one.Group?.Length <= LongestName);
        foreach (var (name, group) in groups.Take(MaxExperiments)) analytics.SetUserProperty(name, group!);
    }
}
