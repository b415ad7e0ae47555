namespace Pawnhollow;

/// <summary>What the service answers. Without errors it has done what it was asked for.</summary>
public sealed class BackendResponse
{
    [Stored("errors")] public Dictionary<string, BackendError[]>? Errors { get; set; }
}
