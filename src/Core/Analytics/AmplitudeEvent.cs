namespace Pawnhollow.Core;

/// <summary>Something that happened in the game, with the time in milliseconds since 1970 and what was known of the user then.</summary>
public sealed record AmplitudeEvent(
    string EventType, IReadOnlyDictionary<string, object>? EventProperties, AmplitudeUserState UserState, long Time)
{
    /// <summary>The event in the form that the service takes. By old custom the kind and the properties stand in it twice.</summary>
    internal Dictionary<string, object?> UploadForm()
    {
        var form = new Dictionary<string, object?> { ["event_type"] = EventType };
        if (EventProperties is not null) form["event_properties"] = EventProperties;
        form["time"] = Time;
        form["user_properties"] = UserState.CustomUserProperties;
        form["EventProperties"] = EventProperties;
        form["EventType"] = EventType;
        return form;
    }
}
