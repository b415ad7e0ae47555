namespace Pawnhollow.Backend;

/// <summary>
/// What a server gives to a user who signs in: the tokens, and how long they last. Its names are those of the servers and of the file in which it
/// lasts. No record: its text form would show the secrets.
/// </summary>
[Stored("AuthorizationToken")]
public class AuthorizationToken
{
    /// <summary>Opens the services.</summary>
    [Stored("access_token")] public string AccessToken { get; set; } = "";

    /// <summary>In seconds from when it was issued.</summary>
    [Stored("expires_in")] public int ExpiresIn { get; set; }

    /// <summary>By the clock of this device, in ticks; 0 when it was not noted yet.</summary>
    [Stored("issued_at")] public long IssuedAt { get; set; }

    /// <summary>Gets the next token when this one has run out.</summary>
    [Stored("refresh_token")] public string RefreshToken { get; set; } = "";

    [Stored("scope")] public string Scope { get; set; } = "";

    [Stored("token_type")] public string TokenType { get; set; } = "";

    /// <summary>Says who it is. With the device secret, another game of the family gets a token of its own for it.</summary>
    [Stored("id_token")] public string IdToken { get; set; } = "";

    [Stored("device_secret")] public string DeviceSecret { get; set; } = "";

    /// <summary>Null when it is not known: the server has not said it, or what is stored is no time.</summary>
    public DateTime? ExpiresAt => ExpiresIn != 0 && IssuedAt > DateTime.MinValue.AddYears(100).Ticks && IssuedAt < DateTime.MaxValue.AddYears(-100).Ticks
        ? new DateTime(IssuedAt, DateTimeKind.Local).AddSeconds(ExpiresIn)
        : null;

    /// <summary>
    /// Whether it is better renewed before a service sees it. One of which the server has not said how long it lives, or that can't be renewed,
    /// is shown until it is refused.
    /// </summary>
    public virtual bool HasExpired(TimeProvider calendar) => ExpiresIn != 0 && RefreshToken.Length > 0 && !(ExpiresAt >= calendar.Now);

    /// <summary>
    /// Takes over a newer token. All that hold this object have the new one too. What the server leaves out, it lets stand: without the
    /// refresh token the user would be signed out at the next hour.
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

    /// <summary>Notes when it came, unless that is known.</summary>
    public void Stamp(TimeProvider calendar)
    {
        if (IssuedAt == 0) IssuedAt = calendar.Now.Ticks;
    }
}
