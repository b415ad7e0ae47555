namespace Pawnhollow.Backend;

/// <summary>
/// What the family's service answers when it has made an account, or knows the one that is signed in. No record: its text form would
/// show the code.
/// </summary>
[Stored("AuthenticateData")]
public sealed class AuthenticateData
{
    /// <summary>For a new account, the code with which its first token is got.</summary>
    [Stored("access_token")] public string AccessToken { get; set; } = "";

    [Stored("expires")] public long Expires { get; set; }

    [Stored("user")] public ServiceUser? User { get; set; }
}
