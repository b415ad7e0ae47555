namespace Pawnhollow.Family;

/// <summary>What the service says of its answer.</summary>
public sealed class SplitToolResult
{
    [Stored("message")] public string? Message { get; set; }

    [Stored("code")] public int Code { get; set; }
}
