/*
 * Flattens an event into storable fields and rebuilds it. From writes each property as text
 * through PropertyText, and ToAmplitudeEvent parses it back, so a level of 3 is stored as
 * "level;int;3". A value may contain semicolons, but a key may not, since reading splits at the
 * first two.
 */
namespace Pawnhollow.Core;

/// <summary>Stored form of an unsent <see cref="AmplitudeEvent"/>.</summary>
[Stored("UnsentEvent")]
public sealed class UnsentEvent
{
    [Stored("eventType")] public string EventType { get; set; } = "";
    [Stored("date")] public long Date { get; set; }
    [Stored("generalUserProperties")] public AmplitudeGeneralUserProperties GeneralUserProperties { get; set; } = new();
    /// <summary>
    /// Null if the event had no property dictionary, and stays null when read back.
    /// </summary>
    [Stored("eventProperties")] public List<string>? EventProperties { get; set; }
    /// <summary>
    /// A repeated key makes the whole event unreadable.
    /// </summary>
    [Stored("userProperties")] public List<string> UserProperties { get; set; } = [];

    /// <summary>
    /// Values of unsupported types come back as strings, and null as "null".
    /// </summary>
    public static UnsentEvent From(AmplitudeEvent source) => new()
    {
        EventType = source.EventType,
        Date = source.Time,
        GeneralUserProperties = source.UserState.GeneralUserProperties,
        EventProperties = source.EventProperties?.Select(PropertyText.Write).ToList(),
        UserProperties = [.. source.UserState.CustomUserProperties.Select(PropertyText.Write)],
    };

    /// <summary>
    /// Throws a <see cref="FormatException"/>, <see cref="OverflowException"/> or <see cref="ArgumentException"/> if a property is
    /// unreadable.
    /// </summary>
    public AmplitudeEvent ToAmplitudeEvent() => new(EventType, EventProperties?.Select(PropertyText.Read).ToDictionary(),
        new AmplitudeUserState(GeneralUserProperties, UserProperties.Select(PropertyText.Read).ToDictionary()), Date);
}
