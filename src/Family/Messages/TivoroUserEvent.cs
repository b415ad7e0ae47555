namespace Pawnhollow.Family;

/// <summary>Something that a child of the family has reached, as the service takes it and as it waits in a file.</summary>
[Stored("TivoroUserEvent")]
public sealed class TivoroUserEvent
{
    [Stored("event_type")] public string EventType { get; set; } = "";

    /// <summary>The account, or what stood for the family before it had one.</summary>
    [Stored("user_id")] public string UserId { get; set; } = "";

    [Stored("user_properties")] public Dictionary<string, string?> UserProperties { get; set; } = [];

    [Stored("event_properties")] public Dictionary<string, string?> EventProperties { get; set; } = [];
}
