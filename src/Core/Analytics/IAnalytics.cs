namespace Pawnhollow.Core;

/// <summary>Reports to the developers how the game is used. Never pass a child's name or anything else that identifies it.</summary>
public interface IAnalytics
{
    void Initialize(string apiKey, string appName);

    void LogEvent(string eventName);

    /// <summary>The values can be strings, integers, booleans or floating-point numbers.</summary>
    void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties);

    void SetUserProperty(string propertyName, string value);

    void SetUserProperty(string propertyName, int value);

    void SetUserProperty(string propertyName, bool value);

    void SetUserId(string userId);
}
