namespace Pawnhollow.Core;

/// <summary>
/// Writes analytics to the log instead of sending them. Parents can send the log with a problem report, so texts such as the name of a
/// child are masked, except in development builds.
/// </summary>
public sealed class DebugLogAnalytics(Log log, BuildEnv build) : IAnalytics
{
    public void Initialize(string apiKey, string appName) => log.Info($"Set API Key : {Mask(apiKey)}; Set Project Name : {appName}");

    public void LogEvent(string eventName) => log.Info($"Analytics Event: {eventName}");

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties)
    {
        var all = string.Join(" ",
            properties.Select(property => $"[{property.Key}] = {(property.Value is string text ? MaskUnlessDevelopment(text) : property.Value)},"));
        log.Info($"Analytics Event: {eventName} with properties {all}");
    }

    public void SetUserProperty(string propertyName, string value) => log.Info($"User property: {propertyName} = {MaskUnlessDevelopment(value)}");

    public void SetUserProperty(string propertyName, int value) => log.Info($"User property: {propertyName} = {value}");

    public void SetUserProperty(string propertyName, bool value) => log.Info($"User property: {propertyName} = {value}");

    public void SetUserId(string userId) => log.Info($"Set user ID : {MaskUnlessDevelopment(userId)}");

    private static string Mask(string text) => new('*', text.Length);

    private string MaskUnlessDevelopment(string text) => build.IsDevelopment ? text : Mask(text);
}
