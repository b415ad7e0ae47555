namespace Pawnhollow.Backend;

/// <summary>
/// OAuth tokens of a user and their lifetime. The stored names are those of the OAuth response and of the saved login. Not a record,
/// because ToString would reveal the secrets.
/// </summary>
[Stored("AuthorizationToken")]
public class AuthorizationToken
{
    [Stored("access_token")] public string AccessToken { get; set; } = "";

    /// <summary>Lifetime in seconds after <see cref="IssuedAt"/>; 0 if the server did not send it.</summary>
    [Stored("expires_in")] public int ExpiresIn { get; set; }

    /// <summary>Time of receipt by the clock of this device, in ticks; 0 until <see cref="Stamp"/> sets it.</summary>
    [Stored("issued_at")] public long IssuedAt { get; set; }

    [Stored("refresh_token")] public string RefreshToken { get; set; } = "";

    [Stored("scope")] public string Scope { get; set; } = "";

    [Stored("token_type")] public string TokenType { get; set; } = "";

    /// <summary>
    /// Identifies the user. Another game on this device can exchange it, together with <see cref="DeviceSecret"/>, for a token of its own.
    /// </summary>
    [Stored("id_token")] public string IdToken { get; set; } = "";

    [Stored("device_secret")] public string DeviceSecret { get; set; } = "";

    /// <summary>Null if unknown: the server sent no lifetime, or the stored time is invalid.</summary>
    public DateTime? ExpiresAt => ExpiresIn != 0 && IssuedAt > DateTime.MinValue.AddYears(100).Ticks && IssuedAt < DateTime.MaxValue.AddYears(-100).Ticks
        ? new DateTime(IssuedAt, DateTimeKind.Local).AddSeconds(ExpiresIn)
        : null;

    /// <summary>
    /// Whether to refresh the token before the next request. False if it has no lifetime or no refresh token: then it is used until a
    /// service rejects it.
    /// </summary>
    public virtual bool HasExpired(TimeProvider calendar) => ExpiresIn != 0 && RefreshToken.Length > 0 && !(ExpiresAt >= calendar.Now);

    /// <summary>
    /// Copies a newer token into this object, so that all holders use it. Keeps the refresh token, id token and device secret if the
    /// response omits them: without a refresh token the user would be signed out when the access token expires.
    /// </summary>
    public void Refresh(AuthorizationToken newer, TimeProvider calendar)
    {
        (AccessToken, ExpiresIn, Scope, TokenType) = (newer.AccessToken, newer.ExpiresIn, newer.Scope, newer.TokenType);
        if (newer.RefreshToken.Length > 0) RefreshToken = newer.RefreshToken;
        if (newer.IdToken.Length > 0) IdToken = newer.IdToken;
        if (newer.DeviceSecret.Length > 0) DeviceSecret = newer.DeviceSecret;
        IssuedAt = newer.IssuedAt;
        Stamp(calendar);
    }

    /// <summary>Sets <see cref="IssuedAt"/> to the current time, unless it is set already.</summary>
    public void Stamp(TimeProvider calendar)
    {
        if (IssuedAt == 0) IssuedAt = calendar.Now.Ticks;
    }
}
