namespace Pawnhollow.Core;

/// <summary>Stored form of an unsent <see cref="AmplitudeEvent"/>.</summary>
[Stored("UnsentEvent")]
public sealed class UnsentEvent
{
    [Stored("eventType")] public string EventType { get; set; } = "";
    [Stored("date")] public long Date { get; set; }
    [Stored("generalUserProperties")] public AmplitudeGeneralUserProperties GeneralUserProperties { get; set; } = new();
    [Stored("eventProperties")] public List<string>? EventProperties { get; set; }
    [Stored("userProperties")] public List<string> UserProperties { get; set; } = [];

    public static UnsentEvent From(AmplitudeEvent one) => new()
    {
        EventType = one.EventType,
        Date = one.Time,
        GeneralUserProperties = one.UserState.GeneralUserProperties,
        EventProperties = one.EventProperties?.Select(PropertyText.Write).ToList(),
        UserProperties = [.. one.UserState.CustomUserProperties.Select(PropertyText.Write)],
    };

    /// <summary>Throws a <see cref="FormatException"/> if a property is unreadable.</summary>
    public AmplitudeEvent ToAmplitudeEvent() => new(EventType, EventProperties?.Select(PropertyText.Read).ToDictionary(),
        new AmplitudeUserState(GeneralUserProperties, UserProperties.Select(PropertyText.Read).ToDictionary()), Date);
}
