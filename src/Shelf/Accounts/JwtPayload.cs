namespace Pawnhollow.Shelf;

/// <summary>For whom a token is, from whom, and for how long.</summary>
[Stored("JWTPayload")]
public sealed record JwtPayload
{
    [Stored("sub")] public string UserId { get; init; } = "";
    [Stored("iss")] public string Issuer { get; init; } = "";

    /// <summary>Seconds since 1970, as the next one.</summary>
    [Stored("exp")] public long Expires { get; init; }
    [Stored("iat")] public long Issued { get; init; }
    [Stored("jti")] public string Id { get; init; } = "";

    /// <summary>The login in which it was given.</summary>
    [Stored("sid")] public string LoginId { get; init; } = "";
}
