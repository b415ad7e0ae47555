namespace Pawnhollow.Family;

/// <summary>A milestone that a child has reached, in the format of the service and of the outbox file.</summary>
[Stored("TivoroUserEvent")]
public sealed class TivoroUserEvent
{
    [Stored("event_type")] public string EventType { get; set; } = "";

    /// <summary>ID of the child's account, or a generated one until the child has an account.</summary>
    [Stored("user_id")] public string UserId { get; set; } = "";

    [Stored("user_properties")] public Dictionary<string, string?> UserProperties { get; set; } = [];

    [Stored("event_properties")] public Dictionary<string, string?> EventProperties { get; set; } = [];
}
