namespace Pawnhollow.Core;

/// <summary>Sends nothing and writes to the log what would have been sent.</summary>
public sealed class DebugLogAnalytics(Log log) : IAnalytics
{
    public void Initialize(string apiKey, string appName) =>
        log.Info($"Set API Key : {new string('*', apiKey.Length)}; Set Project Name : {appName}");

    public void LogEvent(string eventName) => log.Info($"Analytics Event: {eventName}");

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties)
    {
        var all = string.Join(" ", properties.Select(one => $"[{one.Key}] = {one.Value},"));
        log.Info($"Analytics Event: {eventName} with properties {all}");
    }

    public void SetUserProperty(string propertyName, string value) => log.Info($"User property: {propertyName} = {value}");

    public void SetUserProperty(string propertyName, int value) => log.Info($"User property: {propertyName} = {value}");

    public void SetUserProperty(string propertyName, bool value) => log.Info($"User property: {propertyName} = {value}");

    public void SetUserId(string userId) => log.Info($"Set user ID : {userId}");
}
