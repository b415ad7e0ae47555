namespace Pawnhollow.Core;

/// <summary>Tells those who make the game how it is used. Nothing that names a child belongs here.</summary>
public interface IAnalytics
{
    void Initialize(string apiKey, string appName);

    void LogEvent(string eventName);

    /// <summary>The values are texts, whole numbers, flags or fractions.</summary>
    void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties);

    void SetUserProperty(string propertyName, string value);

    void SetUserProperty(string propertyName, int value);

    void SetUserProperty(string propertyName, bool value);

    void SetUserId(string userId);
}
