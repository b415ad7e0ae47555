namespace Pawnhollow;

/// <summary>Contact data of a parent who has no account, as stored on the device.</summary>
public sealed class ParentAccount
{
    /// <summary>User id at the parent service.</summary>
    [Stored("uuid")] public string Uuid { get; set; } = Guid.NewGuid().ToString();

    [Stored("newsletter")] public bool Newsletter { get; set; }

    [Stored("email")] public string? Email { get; set; }

    /// <summary>Whether the service has created the user.</summary>
    [Stored("registered")] public bool Registered { get; set; }

    /// <summary>Errors of the last request, by field name.</summary>
    [Stored("backendErrors")] public Dictionary<string, BackendError[]> BackendErrors { get; set; } = [];
}
