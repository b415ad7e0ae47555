using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Records analytics events and user properties, and forwards them to <see cref="Next"/>.</summary>
public sealed class AnalyticsRecorder : IAnalytics
{
    public IAnalytics? Next { get; set; }

    /// <summary>Each event with the values of its properties.</summary>
    public List<string> Events { get; } = [];

    public Dictionary<string, object> UserProperties { get; } = [];

    public void Initialize(string apiKey, string appName) => Next?.Initialize(apiKey, appName);

    public void LogEvent(string eventName)
    {
        Events.Add(eventName);
        Next?.LogEvent(eventName);
    }

    public void LogEvent(string eventName, IReadOnlyDictionary<string, object> properties)
    {
        Events.Add($"{eventName}: {string.Join(", ", properties.Values)}");
        Next?.LogEvent(eventName, properties);
    }

    public void SetUserProperty(string propertyName, string value)
    {
        UserProperties[propertyName] = value;
        Next?.SetUserProperty(propertyName, value);
    }

    public void SetUserProperty(string propertyName, int value)
    {
        UserProperties[propertyName] = value;
        Next?.SetUserProperty(propertyName, value);
    }

    public void SetUserProperty(string propertyName, bool value)
    {
        UserProperties[propertyName] = value;
        Next?.SetUserProperty(propertyName, value);
    }

    public void SetUserId(string userId)
    {
        UserProperties["id"] = userId;
        Next?.SetUserId(userId);
    }
}
