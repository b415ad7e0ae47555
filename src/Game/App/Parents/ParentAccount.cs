namespace Pawnhollow;

/// <summary>The address of a parent who plays without an account elsewhere, as it lies on the device.</summary>
public sealed class ParentAccount
{
    /// <summary>Under this name the service knows the parent.</summary>
    [Stored("uuid")] public string Uuid { get; set; } = Guid.NewGuid().ToString();

    [Stored("newsletter")] public bool Newsletter { get; set; }

    [Stored("email")] public string? Email { get; set; }

    /// <summary>Whether the service has taken the parent in.</summary>
    [Stored("registered")] public bool Registered { get; set; }

    /// <summary>What the service found wrong the last time, by the name of the field.</summary>
    [Stored("backendErrors")] public Dictionary<string, BackendError[]> BackendErrors { get; set; } = [];
}
