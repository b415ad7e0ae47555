namespace Pawnhollow.Shelf;

/// <summary>The header of a JWT: key, type and signature algorithm.</summary>
[Stored("JWTHeader")]
public sealed record JwtHeader
{
    [Stored("kid")] public string KeyId { get; init; } = "";
    [Stored("typ")] public string Type { get; init; } = "";
    [Stored("alg")] public string Algorithm { get; init; } = "";
}
