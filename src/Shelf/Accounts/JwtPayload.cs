namespace Pawnhollow.Shelf;

/// <summary>The claims of a JWT: user, issuer and validity.</summary>
[Stored("JWTPayload")]
public sealed record JwtPayload
{
    [Stored("sub")] public string UserId { get; init; } = "";
    [Stored("iss")] public string Issuer { get; init; } = "";

    /// <summary>Unix time in seconds, like <see cref="Issued"/>.</summary>
    [Stored("exp")] public long Expires { get; init; }
    [Stored("iat")] public long Issued { get; init; }
    [Stored("jti")] public string Id { get; init; } = "";

    /// <summary>ID of the login session in which the token was issued.</summary>
    [Stored("sid")] public string LoginId { get; init; } = "";
}
