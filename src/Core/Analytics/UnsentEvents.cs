namespace Pawnhollow.Core;

/// <summary>All events that wait in a storage, in the order in which they came.</summary>
[Stored("AmplitudeWebUnsentEventStorer.State")]
public sealed class UnsentEvents
{
    [Stored("unsentEvents")] public List<UnsentEvent> Events { get; set; } = [];
}
