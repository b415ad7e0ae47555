namespace Pawnhollow.Backend;

/// <summary>Response of the family's service to a request for an account.</summary>
[Stored("UserData")]
public sealed class UserData
{
    [Stored("user")] public ServiceUser? User { get; set; }
}
