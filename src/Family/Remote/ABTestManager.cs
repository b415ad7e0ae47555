using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>Knows in which group of each experiment an account is, and tells it to analytics.</summary>
public sealed class ABTestManager(
    SplitToolService splitTool, FamilyLoginAccessController login, RoutineScope routineScope, Log log, IAnalytics analytics) : IStartable
{
    /// <summary>Wherever it stands in the name of a value, that is an experiment.</summary>
    private const string SplitToolExperimentPrefix = "experiment";

    /// <summary>
    /// Each event of the analytics carries the groups of all experiments. So there are no more of them, and no longer names, than the
    /// service would read.
    /// </summary>
    private const int MaxExperiments = 50;
    private const int LongestName = 100;

    /// <summary>Asks for the groups of each account that signs in.</summary>
    public void Start() => login.CurrentUserChanged += user =>
    {
        if (user is not null) _ = routineScope.Run(() => FetchExperiments());
    };

    /// <summary>Without a connection the groups of an earlier start still hold.</summary>
    public async Task FetchExperiments(bool forceRefresh = false)
    {
        if (await splitTool.GetSplitToolData(forceRefresh: forceRefresh) is { } answer) UpdateUserAnalyticsBasedOnExperiments(answer);
    }

    /// <summary>The group of one experiment, if the service has answered in this run: as text, or read from that as JSON.</summary>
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
            log.Warn("The configuration has no content, so nobody knows of experiments.");
            return;
        }
        var groups = content.Where(one => one.Key.Contains(SplitToolExperimentPrefix, StringComparison.Ordinal))
            .Select(one => (Name: one.Key, Group: (one.Value as JValue)?.Value as string))
            .Where(one => one.Name.Length <= LongestName && one.Group?.Length <= LongestName);
        foreach (var (name, group) in groups.Take(MaxExperiments)) analytics.SetUserProperty(name, group!);
    }
}
