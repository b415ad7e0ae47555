namespace Pawnhollow.Family;

/// <summary>
/// Secrets with which another game can sign in to the same account. Not a record, because <c>ToString</c> would reveal them.
/// </summary>
[Stored("oauth")]
public sealed class SharedLoginOauthData
{
    /// <summary>Expiry of the token with which the account was shared, as Unix time in milliseconds; 0 or less if unknown.</summary>
    [Stored("expires")] public long Expires { get; set; }

    [Stored("id_token")] public string IdToken { get; set; } = "";

    [Stored("device_secret")] public string DeviceSecret { get; set; } = "";
}
