namespace Pawnhollow.Backend;

/// <summary>Response of the service for family accounts to a request for an account.</summary>
[Stored("UserData")]
public sealed class UserData
{
    [Stored("user")] public ServiceUser? User { get; set; }
}
