namespace Pawnhollow;

/// <summary>Response of the parent service.</summary>
public sealed class BackendResponse
{
    /// <summary>Whether the request succeeded.</summary>
    public bool IsAccepted { get; set; }

    [Stored("data")] public Certificate? Certificate { get; set; }

    /// <summary>Errors by field name.</summary>
    [Stored("errors")] public Dictionary<string, BackendError[]>? Errors { get; set; }
}
