namespace Pawnhollow;

/// <summary>What the service answers. Without errors it has done what it was asked for.</summary>
public sealed class BackendResponse
{
    /// <summary>Whether the service has done what it was asked for.</summary>
    public bool IsTaken { get; set; }

    [Stored("data")] public Certificate? Certificate { get; set; }

    /// <summary>What is wrong, by the name of the field.</summary>
    [Stored("errors")] public Dictionary<string, BackendError[]>? Errors { get; set; }
}
