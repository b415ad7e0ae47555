namespace Pawnhollow.Core;

/// <summary>The user properties of an event. Immutable, so that later changes don't affect earlier events.</summary>
public sealed record AmplitudeUserState(
    AmplitudeGeneralUserProperties GeneralUserProperties, IReadOnlyDictionary<string, object> CustomUserProperties)
{
    public AmplitudeUserState() : this(new AmplitudeGeneralUserProperties(), new Dictionary<string, object>())
    {
    }

    public AmplitudeUserState With(string property, object value) =>
        this with { CustomUserProperties = new Dictionary<string, object>(CustomUserProperties) { [property] = value } };
}
