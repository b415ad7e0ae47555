using System.Globalization;
using System.Net;
using System.Net.Http;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Knows what can be changed without a new release: values by their keys, asked of one service for the account that is signed in. Whatever
/// that answers, or if it keeps silent, the game goes on with what it has.
/// </summary>
public sealed class SplitToolService(BackendSettings backend, FamilyLoginAccessController login, WebRequests web, AppInfo app, Game game,
    Preferences preferences, RoutineScope routineScope, Clock clock, Log log, IAnalytics analytics)
{
    private const string CacheStorageKey = "SplitToolResponse";

    /// <summary>In bytes. It has a few thousand, and is kept among the preferences.</summary>
    private const int LargestAnswer = 256 << 10;

    /// <summary>So long a service that has failed is left alone, in seconds.</summary>
    private const double Pause = 60;

    private readonly DataPersistence storage = new(preferences, "AbTest");
    private readonly Dictionary<string, string> customValues = [];
    private SplitToolResponse? answer;
    private Routine? fetching;
    private double restsUntil;

    public string GetSplitToolUrl()
    {
        var store = app.PlatformName switch { "mac" or "ios" => "apple", "android" => "android", _ => "" };
        (string Key, string Value)[] query =
            [("uuid", login.CurrentUserId), ("primary_usage", "social"), ("lang", SystemLanguage.CodeOf(game.Settings.Language)), ("app_store", store)];
        return $"{backend.Addresses.Configuration}?{string.Join('&', query.Select(pair => $"{pair.Key}={WebUtility.UrlEncode(pair.Value)}"))}";
    }

    /// <summary>Asks the service anew, once for all who want that at the same time. It never fails.</summary>
    public async Task FetchData()
    {
        if (backend.IsOffline || backend.Addresses.Configuration.Length == 0) return;
        if (fetching is not { IsRunning: true }) fetching = routineScope.Run(Fetch);
        await fetching.Completed();
    }

    /// <summary>The whole answer, also that of an earlier start if there is no newer one. Not to be changed.</summary>
    public async Task<SplitToolResponse?> GetSplitToolData(bool allowServerFetch = true, bool forceRefresh = false)
    {
        if (forceRefresh) await FetchData();
        else if (allowServerFetch) await FetchOnce();
        return answer ?? ReadStored();
    }

    /// <summary>The value of a key as text, if the service has answered in this run.</summary>
    public string? GetSplitToolString(string key) => answer?.Content?.GetValueOrDefault(key) switch
    {
        null or { Type: JTokenType.Null } => null,
        JValue value => value.ToString(CultureInfo.InvariantCulture),
        var whole => whole.ToString(),
    };

    /// <summary>For those who test: as if the service had said so, until the game ends.</summary>
    public void SetCustomValue(string key, string value)
    {
        if (answer?.Content is { } content) content[key] = customValues[key] = value;
    }

    /// <summary>
    /// The value of a key, if the service has answered in this run. A record is read from its JSON; all else must be exactly of the type:
    /// text, long, double, bool.
    /// </summary>
    public async Task<Result<T, Exception>> Get<T>(string key, bool allowFetch = true)
    {
        if (allowFetch) await FetchOnce();
        if (answer?.Content is not { } content) return new InvalidDataException("Conversion failed");
        if (!content.TryGetValue(key, out var value)) return new KeyNotFoundException($"The configuration does not tell \"{key}\".");
        try
        {
            return value switch
            {
                null or { Type: JTokenType.Null } => new InvalidDataException("Conversion failed"),
                JObject record => ServiceAnswer.Read<T>(record.ToString()),
                JValue { Value: T plain } => plain,
                T list => list,
                _ => new InvalidCastException($"The configuration has a value of the kind {value.Type} under \"{key}\", not a {typeof(T).Name}."),
            };
        }
        catch (Exception exception)
        {
            return exception;
        }
    }

    /// <summary>Who asks for one value after the other sends no request for each when the service is down.</summary>
    private Task FetchOnce() =>
        answer is null && (clock.RealTime >= restsUntil || fetching is { IsRunning: true }) ? FetchData() : Task.CompletedTask;

    private async Task Fetch()
    {
        restsUntil = clock.RealTime + Pause;
        try
        {
            var given = await web.Send(new HttpRequestMessage(HttpMethod.Get, GetSplitToolUrl()), largest: LargestAnswer);
            ExtractAndStoreSplitResponse(given.Text);
        }
        catch (WebRequestException exception)
        {
            log.Info($"The configuration has to wait: {exception.Message}");
            analytics.LogEvent("Get SplitTool Failed", new Dictionary<string, object>
            {
                ["result"] = exception.Failure.ToString(),
                ["error"] = exception.Message,
                ["error_type"] = nameof(WebRequestException),
            });
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Warn($"The configuration is as it was: {exception.Message}");
        }
    }

    private void ExtractAndStoreSplitResponse(string body)
    {
        answer = FieldJsonSerializer.Plain.Deserialize<SplitToolResponse>(body);
        if (answer is null) log.Warn("The service of the configuration has answered nothing.");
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
            return FieldJsonSerializer.Plain.Deserialize<SplitToolResponse>(storage.GetString(backend.KeyOf(CacheStorageKey)));
        }
        catch (UnreadableDataException exception)
        {
            log.Warn($"What the configuration was at an earlier start can't be read: {exception.Message}");
            return null;
        }
    }
}
