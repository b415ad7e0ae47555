namespace Pawnhollow.Core;

/// <summary>An analytics event with its time, in Unix milliseconds, and the state of the user at that time.</summary>
public sealed record AmplitudeEvent(
    string EventType, IReadOnlyDictionary<string, object>? EventProperties, AmplitudeUserState UserState, long Time)
{
    /// <summary>Returns the event as the service expects it, with type and properties under two names.</summary>
    internal Dictionary<string, object?> ToPayload()
    {
        var json = new Dictionary<string, object?> { ["event_type"] = EventType };
        if (EventProperties is not null) json["event_properties"] = EventProperties;
        json["time"] = Time;
        json["user_properties"] = UserState.CustomUserProperties;
        json["EventProperties"] = EventProperties;
        json["EventType"] = EventType;
        return json;
    }
}
