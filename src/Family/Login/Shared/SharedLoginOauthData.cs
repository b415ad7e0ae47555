namespace Pawnhollow.Family;

/// <summary>What another game needs to sign in the same account. No record: its text form would show the secrets.</summary>
[Stored("oauth")]
public sealed class SharedLoginOauthData
{
    /// <summary>Milliseconds since 1970, of the token with which it came here; 0 or less when that is unknown.</summary>
    [Stored("expires")] public long Expires { get; set; }

    [Stored("id_token")] public string IdToken { get; set; } = "";

    [Stored("device_secret")] public string DeviceSecret { get; set; } = "";
}
