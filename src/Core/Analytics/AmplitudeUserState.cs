namespace Pawnhollow.Core;

/// <summary>What an event says of its user. It never changes, so each event keeps the one of its moment.</summary>
public sealed record AmplitudeUserState(
    AmplitudeGeneralUserProperties GeneralUserProperties, IReadOnlyDictionary<string, object> CustomUserProperties)
{
    public AmplitudeUserState() : this(new AmplitudeGeneralUserProperties(), new Dictionary<string, object>())
    {
    }

    public AmplitudeUserState With(string property, object value) =>
        this with { CustomUserProperties = new Dictionary<string, object>(CustomUserProperties) { [property] = value } };
}
