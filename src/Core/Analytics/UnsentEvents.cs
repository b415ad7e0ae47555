namespace Pawnhollow.Core;

/// <summary>Stored list of all unsent events, oldest first.</summary>
[Stored("AmplitudeWebUnsentEventStorer.State")]
public sealed class UnsentEvents
{
    [Stored("unsentEvents")] public List<UnsentEvent> Events { get; set; } = [];
}
