namespace Pawnhollow.Backend;

/// <summary>
/// Response of the service for family accounts after creating an account, or to a request for the signed-in one. Not a record, because
/// ToString would reveal the code.
/// </summary>
[Stored("AuthenticateData")]
public sealed class AuthenticateData
{
    /// <summary>For a new account: the authorization code for its first token.</summary>
    [Stored("access_token")] public string AccessToken { get; set; } = "";

    [Stored("expires")] public long Expires { get; set; }

    [Stored("user")] public ServiceUser? User { get; set; }
}
