namespace Pawnhollow.Core;

/// <summary>
/// Sends nothing and writes to the log what would have been sent. The log of a family can be sent too, with a report, so only those
/// who make the game read the texts in it, such as the name of a child.
/// </summary>
public sealed class DebugLogAnalytics(Log log, BuildEnv build) : IAnalytics
{
    public void Initialize(string apiKey, string appName) => log.Info($"Set API Key : {Stars(apiKey)}; Set Project Name : {appName}");

    public void LogEvent(string eventName) => log.Info($"Analytics Event: {eventName}");

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties)
    {
        var all = string.Join(" ", properties.Select(one => $"[{one.Key}] = {(one.Value is string text ? Shown(text) : one.Value)},"));
        log.Info($"Analytics Event: {eventName} with properties {all}");
    }

    public void SetUserProperty(string propertyName, string value) => log.Info($"User property: {propertyName} = {Shown(value)}");

    public void SetUserProperty(string propertyName, int value) => log.Info($"User property: {propertyName} = {value}");

    public void SetUserProperty(string propertyName, bool value) => log.Info($"User property: {propertyName} = {value}");

    public void SetUserId(string userId) => log.Info($"Set user ID : {Shown(userId)}");

    private static string Stars(string text) => new('*', text.Length);

    private string Shown(string text) => build.IsDevelopment ? text : Stars(text);
}
