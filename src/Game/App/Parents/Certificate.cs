namespace Pawnhollow;

/// <summary>A certificate that the service for parents has promised.</summary>
public sealed class Certificate
{
    /// <summary>Under this number it is made; empty in answers that are about something else.</summary>
    [Stored("request_uuid")] public string RequestUuid { get; set; } = "";
}
