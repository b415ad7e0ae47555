using System.Collections.Immutable;

namespace Pawnhollow.Core;

/// <summary>What an event says of its user. It never changes, so each event keeps the one of its moment.</summary>
public sealed record AmplitudeUserState(
    AmplitudeGeneralUserProperties GeneralUserProperties, ImmutableDictionary<string, object> CustomUserProperties)
{
    public AmplitudeUserState() : this(new AmplitudeGeneralUserProperties(), ImmutableDictionary<string, object>.Empty)
    {
    }
}
