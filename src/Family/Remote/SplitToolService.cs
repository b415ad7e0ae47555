using System.Globalization;
using System.Net;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Remote configuration: fetches values by key for the signed-in account, so that they can change without a new release. If the service
/// fails or does not answer, the game continues with the values it has.
/// </summary>
public sealed class SplitToolService(BackendSettings backend, FamilyLoginAccessController login, WebRequests web, AppInfo app, Game game,
    Preferences preferences, RoutineScope routineScope, Clock clock, Log log, IAnalytics analytics)
{
    private const string CacheStorageKey = "SplitToolResponse";

    /// <summary>Maximum size in bytes. A usual answer has a few thousand, and it is stored in the preferences.</summary>
    private const int LargestAnswer = 256 << 10;

    /// <summary>Seconds before <see cref="FetchOnce"/> tries again after a failure.</summary>
    private const double RetryDelay = 60;

    private readonly DataPersistence storage = new(preferences, "AbTest");
    private readonly Dictionary<string, string> customValues = [];
    private SplitToolResponse? answer;
    private Routine? fetching;
    private double retryTime;

    public string GetSplitToolUrl()
    {
        var store = app.PlatformName switch { "mac" or "ios" => "apple", "android" => "android", _ => "" };
        (string Key, string Value)[] query =
            [("uuid", login.CurrentUserId), ("primary_usage", "social"), ("lang", SystemLanguage.CodeOf(game.Settings.Language)), ("app_store", store)];
        return $"{backend.Addresses.Configuration}?{string.Join('&', query.Select(pair => $"{pair.Key}={WebUtility.UrlEncode(pair.Value)}"))}";
    }

    /// <summary>Fetches the configuration again. Simultaneous calls share one request. Errors are logged, not thrown.</summary>
    public async Task FetchData()
    {
        if (backend.IsOffline || backend.Addresses.Configuration.Length == 0) return;
        if (fetching is not { IsRunning: true }) fetching = routineScope.Run(Fetch);
        await fetching.Completed();
    }

    /// <summary>
    /// Returns the whole configuration, or the one stored by an earlier session if there is no newer one. Don't modify it.
    /// </summary>
    /// <param name="allowServerFetch">Whether to ask the service if it has not answered in this session.</param>
    /// <param name="forceRefresh">Whether to ask the service again in any case.</param>
    public async Task<SplitToolResponse?> GetSplitToolData(bool allowServerFetch = true, bool forceRefresh = false)
    {
        if (forceRefresh) await FetchData();
        else if (allowServerFetch) await FetchOnce();
        return answer ?? ReadStored();
    }

    /// <summary>Returns a value as text, or null if it is missing or the service has not answered in this session.</summary>
    public string? GetSplitToolString(string key) => answer?.Content?.GetValueOrDefault(key) switch
    {
        null or { Type: JTokenType.Null } => null,
        JValue value => value.ToString(CultureInfo.InvariantCulture),
        var whole => whole.ToString(),
    };

    /// <summary>For testers: overrides a value until the game ends.</summary>
    public void SetCustomValue(string key, string value)
    {
        if (answer?.Content is { } content) content[key] = customValues[key] = value;
    }

    /// <summary>
    /// Returns a value, if the service has answered in this session. A JSON object is deserialised; any other value must have exactly the
    /// requested type: string, long, double or bool.
    /// </summary>
    /// <param name="key">Name of the value.</param>
    /// <param name="allowFetch">Whether to ask the service if it has not answered in this session.</param>
    public async Task<Result<T, Exception>> Get<T>(string key, bool allowFetch = true)
    {
        if (allowFetch) await FetchOnce();
        if (answer?.Content is not { } content) return new InvalidDataException("Conversion failed");
        if (!content.TryGetValue(key, out var value)) return new KeyNotFoundException($"The configuration has no value \"{key}\".");
        try
        {
            return value switch
            {
                null or { Type: JTokenType.Null } => new InvalidDataException("Conversion failed"),
                JObject record => ServiceAnswer.Read<T>(record.ToString()),
                JValue { Value: T plain } => plain,
                T list => list,
                _ => new InvalidCastException($"The configuration value \"{key}\" has the type {value.Type}, but {typeof(T).Name} was expected."),
            };
        }
        catch (Exception exception)
        {
            return exception;
        }
    }

    /// <summary>
    /// Fetches the configuration if there is none yet. Does nothing for a while after a failure, so that reading several values does not send a
    /// request for each.
    /// </summary>
    private Task FetchOnce() =>
        answer is null && (clock.RealTime >= retryTime || fetching is { IsRunning: true }) ? FetchData() : Task.CompletedTask;

    private async Task Fetch()
    {
        retryTime = clock.RealTime + RetryDelay;
        try
        {
            var given = await web.Send(new HttpRequestMessage(HttpMethod.Get, GetSplitToolUrl()), largest: LargestAnswer);
            ExtractAndStoreSplitResponse(given.Text);
        }
        catch (WebRequestException exception)
        {
            log.Info($"Could not fetch the remote configuration, so its known values stay: {exception.Message}");
            analytics.LogEvent("Get SplitTool Failed", new Dictionary<string, object>
            {
                ["result"] = exception.Failure.ToString(),
                ["error"] = exception.Message,
                ["error_type"] = nameof(WebRequestException),
            });
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Warn($"The answer of the configuration service is unusable, so the known values stay: {exception.Message}");
        }
    }

    private void ExtractAndStoreSplitResponse(string body)
    {
        answer = FieldJsonSerializer.Untyped.Deserialize<SplitToolResponse>(body);
        if (answer is null) log.Warn("The configuration service has returned an empty answer.");
        else
        {
            foreach (var (key, value) in customValues) answer.Content?[key] = value;
            storage.SetString(backend.KeyOf(CacheStorageKey), body);
        }
    }

    private SplitToolResponse? ReadStored()
    {
        try
        {
            return FieldJsonSerializer.Untyped.Deserialize<SplitToolResponse>(storage.GetString(backend.KeyOf(CacheStorageKey)));
        }
        catch (UnreadableDataException exception)
        {
            log.Warn($"The stored configuration of an earlier session is unreadable: {exception.Message}");
            return null;
        }
    }
}
