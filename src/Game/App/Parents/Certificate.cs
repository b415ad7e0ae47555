namespace Pawnhollow;

/// <summary>A certificate that the parent service is going to create.</summary>
public sealed class Certificate
{
    /// <summary>Id of the request; empty in responses to other requests.</summary>
    [Stored("request_uuid")] public string RequestUuid { get; set; } = "";
}
