namespace Pawnhollow.Family;

/// <summary>Status in a <see cref="SplitToolResponse"/>.</summary>
public sealed class SplitToolResult
{
    [Stored("message")] public string? Message { get; set; }

    [Stored("code")] public int Code { get; set; }
}
